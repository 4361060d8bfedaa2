import { VK_HOSTS } from '@/core/vkHosts';

const hosts = VK_HOSTS.map((host) => host.replaceAll('.', '\\.')).join('|');
/** The host may stand there twice, when a link was pasted behind one. */
const VK_LINK = new RegExp(`^(?:(?:https?://)?(?:${hosts})(?::(?:80|443))?/+)+`, 'i');

/** Turns a community's number, screen name or VK link into one form, by which communities are compared. */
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

/** The id of a community that the user has typed or pasted; null for anything else, such as a person's page. */
export function parseTypedGroupId(text: string): string | null {
  const id = normalizeGroupId(text).replace(/^-(?=\d)/, '');
  const isNumber = /^[1-9]\d{0,17}$/.test(id);
  const isShortName = /^[a-z][\w.]{1,63}$/i.test(id) && !/^id\d+$/i.test(id);
  return isNumber || isShortName ? id : null;
}

/** Finds a community by its id, in whatever form either of them is written. */
export function findCommunity<T extends { group_id: string }>(
  groups: readonly T[] | null | undefined,
  groupId: string,
): T | undefined {
  const id = normalizeGroupId(groupId);
  return groups?.find(({ group_id }) => normalizeGroupId(group_id) === id);
}
