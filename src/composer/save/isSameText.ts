const wordsOf = (text: string) => text.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [];

/** How many signs the two have in common at their beginning. */
function commonStart(a: string, b: string): number {
  let length = 0;
  while (length < a.length && a[length] === b[length]) length += 1;
  return length;
}

const backwards = (text: string) => Array.from(text).reverse().join('');

/**
 * Whether a text is another version of the one before, or a new one that was written in its place.
 * A third of the shorter one is enough: an edit taken for a new text costs a second post, a new text
 * taken for an edit costs the first.
 */
export function isSameText(before = '', now = ''): boolean {
  const [a, b] = [before.trim(), now.trim()];
  if (a === b) return true;
  const ends = commonStart(a, b) + commonStart(backwards(a), backwards(b));
  if (ends * 3 >= Math.min(a.length, b.length) && ends > 0) return true;
  const known = new Set(wordsOf(a));
  const words = wordsOf(b);
  const shared = words.filter((word) => known.has(word)).length;
  return shared > 0 && shared * 3 >= Math.min(known.size, words.length);
}
