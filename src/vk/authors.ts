type Profile = { id: number; first_name: string; last_name: string; photo_100?: string };
type Group = { id: number; name: string; photo_100?: string };

/** The people and communities that VK names beside what they wrote, by their ids. */
export type Authors = { profiles: Record<number, Profile>; groups: Record<number, Group> };

export type Author = { name: string; avatar: string };

export const NO_AUTHORS: Authors = { profiles: {}, groups: {} };

const byId = <T extends { id: number }>(entries: unknown): Record<number, T> =>
  Object.fromEntries((Array.isArray(entries) ? entries : []).map((entry: T) => [entry?.id, entry]));

export const buildAuthors = (profiles: unknown, groups: unknown): Authors => ({
  profiles: byId<Profile>(profiles),
  groups: byId<Group>(groups),
});

/** A later entry replaces one of the same id. */
export const joinAuthors = (all: Authors[]): Authors => ({
  profiles: Object.assign({}, ...all.map(({ profiles }) => profiles)),
  groups: Object.assign({}, ...all.map(({ groups }) => groups)),
});

/** Who stands behind an id: a person when it is positive, otherwise a community. */
export function getAuthorInfo(id: number, { profiles, groups }: Authors): Author {
  if (id > 0) {
    const person = profiles[id];
    const name = person && [person.first_name, person.last_name].filter(Boolean).join(' ');
    return { name: name || `id${id}`, avatar: person?.photo_100 ?? '' };
  }
  const group = groups[-id];
  return { name: group?.name || `club${-id}`, avatar: group?.photo_100 ?? '' };
}
