/**
 * Returns an id for a new button, question or option. It is random, because a counted one would also be given to the
 * next new button of another phone, or to the successor of a deleted one, and a merge would take both for the same.
 */
export function freshId(prefix: string, taken: readonly string[] = []): string {
  // The service's limit is 16 letters, and a template of a newer one may have a long name.
  const id = `${prefix.replace(/\W/g, '').slice(0, 8)}_${Math.floor(1e6 + Math.random() * 9e6)}`;
  return taken.includes(id) ? freshId(prefix, taken) : id;
}

/** True for an id made by `freshId`, which no other device can have given to another entry. */
export const isFreshId = (id: string) => /_\d{7}$/.test(id);
