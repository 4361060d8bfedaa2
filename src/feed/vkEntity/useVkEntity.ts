/*
 * Loads a VK profile or community and its wall, and brings both kinds of page into one shape for
 * the head. The sign of the owner's id chooses the kind and with it the VK method. A fallback made
 * from the navigation data lies under each result, so gaps in VK's reply are filled from it. The
 * wall is a separate query, which the caller enables once the info reports open access.
 */
import { skipToken, useInfiniteQuery, useQuery } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { fetchPageWithoutGap } from '@/core/cache/fetchPageWithoutGap';
import {
  type VkCommunity,
  VkCommunitySchema,
  type VkProfile,
  VkProfileSchema,
  WallPostSchema,
} from '@/records/vk/vk';
import { pluralForm } from '@/ui/format/formatNumber';
import { formatCount } from '@/vk/formatCount';
import { unwrapCommunity } from '@/vk/unwrapCommunity';
import { getNextVkOffset, mergeVkPages, readVkPage } from '@/vk/vkPages';
import { getPostKey } from '@/vk/wallPost';

/** A VK profile or community, as the head of its page shows it. */
export type VkEntityInfo = {
  type: 'profile' | 'group';
  name: string;
  avatar: string;
  subtitle: string;
  access: 'open' | 'private' | 'deactivated';
  /** Why its posts can't be read. */
  accessMessage?: string;
};

/**
 * `ownerId` is positive for a person and negative for a community, as in VK's wall methods.
 */
export type VkEntityRef = { ownerId: number; initialName?: string; initialAvatarUrl?: string };

const PAGE_SIZE = 20;

/** What is known of a page before VK has answered. */
export function makeFallbackInfo({ ownerId, ...initial }: VkEntityRef): VkEntityInfo {
  // Without a name given, 7 becomes `id7` and -7 becomes `club7`.
  const isPerson = ownerId > 0;
  return {
    type: isPerson ? 'profile' : 'group',
    name: initial.initialName || (isPerson ? `id${ownerId}` : `club${-ownerId}`),
    avatar: initial.initialAvatarUrl ?? '',
    subtitle: isPerson ? 'Профиль VK' : 'Группа VK',
    access: 'open',
  };
}

function toCommunityInfo(group: VkCommunity, fallback: VkEntityInfo): VkEntityInfo {
  const { name, photo_100, photo_200, status, members_count = 0, deactivated } = group;
  // `||` rather than `??`, so that an empty name or picture address also falls back.
  const known = {
    ...fallback,
    name: name || fallback.name,
    avatar: photo_200 || photo_100 || fallback.avatar,
  };
  // Returns before status and members are looked at: the reason serves as the subtitle too.
  if (deactivated) {
    const accessMessage = 'Группа недоступна';
    return { ...known, subtitle: accessMessage, access: 'deactivated', accessMessage };
  }
  // "1.2K участников"
  const nameMembers = pluralForm(members_count, 'участник', 'участника', 'участников');
  // Below 1000 the noun agrees with the exact number; from 1000 on the shortened count takes the
  // fixed form. With no members this is false, and the subtitle falls through to the fallback.
  const members =
    members_count > 0 &&
    `${formatCount(members_count)} ${members_count < 1000 ? nameMembers : 'участников'}`;
  return { ...known, subtitle: status || members || fallback.subtitle };
}

function toPersonInfo(person: VkProfile, fallback: VkEntityInfo): VkEntityInfo {
  const { first_name, last_name, photo_100, photo_200, status, city, country } = person;
  // Trimming handles a missing half of the name, and if both halves are empty the fallback name is
  // used.
  const known = {
    ...fallback,
    name: `${first_name} ${last_name}`.trim() || fallback.name,
    avatar: photo_200 || photo_100 || fallback.avatar,
  };
  const closed = (access: 'private' | 'deactivated', accessMessage: string) => ({
    ...known,
    subtitle: accessMessage,
    access,
    accessMessage,
  });
  // Tested before privacy, so a deactivated profile that is also closed is shown as deactivated.
  if (person.deactivated) return closed('deactivated', 'Профиль недоступен');
  // A closed profile still counts as open if the account in use may see it.
  if (person.is_closed && !person.can_access_closed) return closed('private', 'Профиль приватный');
  const location = [city?.title, country?.title].filter(Boolean).join(', ');
  return { ...known, subtitle: status || location || fallback.subtitle };
}

/**
 * A failed call rejects and becomes the query's error. A reply that doesn't fit the schema gives
 * the fallback instead, whose access is "open", so the wall is still tried.
 */
async function loadInfo(vk: VkProxyClient, ref: VkEntityRef): Promise<VkEntityInfo> {
  const fallback = makeFallbackInfo(ref);
  const { ownerId } = ref;
  if (ownerId > 0) {
    const fields = 'photo_100,photo_200,screen_name,status,city,country';
    const people = await vk.call<unknown[] | null>('users.get', { user_ids: ownerId, fields });
    const person = VkProfileSchema.safeParse(people?.[0]).data;
    return person ? toPersonInfo(person, fallback) : fallback;
  }
  const fields = 'photo_100,photo_200,screen_name,status,description,members_count';
  // This method wants the id without its sign: owner -5 is asked for as group 5.
  const reply = await vk.call('groups.getById', { group_id: -ownerId, fields });
  const group = VkCommunitySchema.safeParse(unwrapCommunity(reply)).data;
  return group ? toCommunityInfo(group, fallback) : fallback;
}

/** Loads what the page's head shows. */
export function useVkEntityInfo(vk: VkProxyClient | undefined, ref: VkEntityRef) {
  // The key holds the owner alone, so visits with different initial names share one result, kept
  // fresh for ten minutes. Without a client the query stays idle.
  return useQuery({
    queryKey: ['vk-entity-info', ref.ownerId],
    queryFn: vk ? () => loadInfo(vk, ref) : skipToken,
    staleTime: 600_000,
    meta: { silent: true },
  });
}

/** Loads the page's wall, twenty posts at a time. */
export function useVkEntityWall(vk: VkProxyClient | undefined, ownerId: number, isOpen: boolean) {
  return useInfiniteQuery({
    queryKey: ['vk-entity-wall', ownerId],
    queryFn:
      vk && isOpen
        ? (context) =>
            fetchPageWithoutGap(context, async (offset) => {
              // Unlike the group request, this one takes the owner's id with its sign.
              const reply = await vk.call('wall.get', {
                owner_id: ownerId,
                count: PAGE_SIZE,
                offset,
                extended: 1,
                fields: 'photo_100,screen_name',
              });
              return readVkPage(reply, WallPostSchema, { offset, size: PAGE_SIZE });
            })
        : skipToken,
    initialPageParam: 0,
    getNextPageParam: getNextVkOffset,
    // The total comes from the page loaded last, as the count may change while the user scrolls.
    select: ({ pages }) => ({
      ...mergeVkPages(pages, getPostKey),
      total: pages.at(-1)?.total ?? 0,
    }),
    staleTime: 60_000,
    retry: false,
    meta: { silent: true },
  });
}
