import { VK_DOMAIN } from '@/core/vkHosts';
import {
  type VkCommunity,
  VkCommunitySchema,
  type VkProfile,
  VkProfileSchema,
} from '@/records/vk/vk';

/** The authors that VK sends together with posts and comments, by id. */
export type Authors = {
  profiles: Record<number, VkProfile>;
  groups: Record<number, VkCommunity>;
};

export type Author = { name: string; avatar: string };

export const NO_AUTHORS: Authors = { profiles: {}, groups: {} };

function indexById<T extends { id: number }>(
  entries: unknown,
  read: (entry: unknown) => T | undefined,
) {
  const known = (Array.isArray(entries) ? entries : []).flatMap((entry) => read(entry) ?? []);
  return Object.fromEntries(known.map((each) => [each.id, each])) as Record<number, T>;
}

export const buildAuthorMaps = (profiles: unknown, groups: unknown): Authors => ({
  profiles: indexById(profiles, (entry) => VkProfileSchema.safeParse(entry).data),
  groups: indexById(groups, (entry) => VkCommunitySchema.safeParse(entry).data),
});

/** Merges the authors of several replies; the later ones win. */
export const joinAuthors = (all: Authors[]): Authors => ({
  profiles: Object.assign({}, ...all.map(({ profiles }) => profiles)),
  groups: Object.assign({}, ...all.map(({ groups }) => groups)),
});

/** The name and avatar of an author: a person when the id is positive, otherwise a community. */
export function getAuthorInfo(id: number, { profiles, groups }: Authors): Author {
  if (id > 0) {
    const person = profiles[id];
    const name = person && [person.first_name, person.last_name].filter(Boolean).join(' ');
    return { name: name || `id${id}`, avatar: person?.photo_100 ?? '' };
  }
  const group = groups[-id];
  return { name: group?.name || `club${-id}`, avatar: group?.photo_100 ?? '' };
}

export const getAuthorUrl = (id: number) =>
  `https://${VK_DOMAIN}/${id > 0 ? `id${id}` : `club${Math.abs(id)}`}`;
