import { VK_HOSTS } from '@/core/vkHosts';

const hosts = VK_HOSTS.map((host) => host.replaceAll('.', '\\.')).join('|');
/** The host may stand there twice, when a link was pasted behind one. */
const VK_LINK = new RegExp(`^(?:(?:https?://)?(?:${hosts})(?::(?:80|443))?/+)+`, 'i');

/**
 * The number, short name or VK link of a community in the form in which records are kept under it. To compare
 * communities use `findCommunity` or `isSameCommunity`.
 */
export function normalizeGroupId(text: string): string {
  const typed = text.trim().replace(/^@+/, '');
  const name = VK_LINK.test(typed)
    ? typed.replace(VK_LINK, '').replace(/[/?#].*$/s, '')
    : typed.replace(/[?#].*$/s, '').replace(/^\/+|\/+$/g, '');
  return /^(?:club|public|event)(\d+)$/i.exec(name)?.[1] ?? name;
}

/** The error message for a null of `parseTypedGroupId`. */
export const NOT_A_GROUP =
  'Это не похоже на сообщество ВКонтакте. Вставьте ссылку на него, его короткое имя или номер';

/** The error message when VK knows no community of that name. */
export const UNKNOWN_GROUP =
  'ВКонтакте не нашёл такого сообщества. Проверьте ссылку или короткое имя';

/** The id of a community that the user has typed or pasted; null for anything else, such as a person's page. */
export function parseTypedGroupId(text: string): string | null {
  const id = normalizeGroupId(text).replace(/^-(?=\d)/, '');
  const isNumber = /^[1-9]\d{0,17}$/.test(id);
  const isShortName = /^[a-z][\w.]{1,63}$/i.test(id) && !/^id\d+$/i.test(id);
  return isNumber || isShortName ? id : null;
}

/**
 * The numbers of communities that are stored by their short names, as VK has told them: `rememberCommunityNumber` adds
 * them.
 */
export const communityNumbers = new Map<string, string>();

/** The form of an id in which a short name is the key of `communityNumbers`. */
export const toName = (groupId: string): string =>
  normalizeGroupId(groupId)
    .replace(/^-(?=\d)/, '')
    .toLowerCase();

/** By what communities are compared: the number, or the short name as long as VK hasn't told its number. */
export const toCommunityKey = (groupId: string): string =>
  communityNumbers.get(toName(groupId)) ?? toName(groupId);

/** The community's number at VK; undefined for a short name whose number VK hasn't told yet. */
export function getCommunityNumber(groupId: string | null | undefined): string | undefined {
  const key = toCommunityKey(groupId ?? '');
  return /^[1-9]\d*$/.test(key) ? key : undefined;
}

/** Whether both ids, in whatever form they are written, mean one community. */
export const isSameCommunity = (
  one: string | null | undefined,
  other: string | null | undefined,
): boolean =>
  one === other ||
  (Boolean(one && other) && toCommunityKey(one ?? '') === toCommunityKey(other ?? ''));

/**
 * Finds a community by its id, in whatever form either of them is written. One that was added twice, by its number and
 * by its short name, has two entries: the entry of just this id goes before.
 */
export function findCommunity<T extends { group_id: string }>(
  groups: readonly T[] | null | undefined,
  groupId: string | null | undefined,
): T | undefined {
  return (
    groups?.find(({ group_id }) => group_id === groupId) ??
    groups?.find(({ group_id }) => isSameCommunity(group_id, groupId))
  );
}

/** Not true until VK has told the number of each community with a short name: it may be the one that is meant. */
export const isDisconnected = (
  groups: readonly { group_id: string }[],
  groupId: string | null | undefined,
): boolean =>
  !findCommunity(groups, groupId) && groups.every(({ group_id }) => getCommunityNumber(group_id));
