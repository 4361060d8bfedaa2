import { VK_ALT_DOMAIN, VK_DOMAIN } from '@/core/vkHosts';
import { getResolvedOwnerId, type ResolvedName } from '@/text/links/vkRefs';
import { mapOutsideWikiLinks } from '@/text/links/wikiLinks';
import { unwrapCommunity } from '@/vk/unwrapCommunity';

export type VkCall = (method: string, params: Record<string, unknown>) => Promise<unknown>;

const DOMAIN = [VK_DOMAIN, VK_ALT_DOMAIN].join('|').replaceAll('.', '\\.');

// A link to a VK page, without parameters or a longer path, and not as a part of another URL.
const PAGE_LINK = new RegExp(
  [
    '(?<![\\w[|@/=]|[a-zA-Z\\d][.-])',
    `(?:https?://)?(?:www\\.|m\\.)?(?:${DOMAIN})/([\\w-]+(?:\\.[\\w-]+)*)/?`,
    '(?![\\w/|\\]?#-]|\\.\\w)',
  ].join(''),
  'g',
);
const NUMBERED_PAGE = /^(id|club|public|event)(\d+)$/i;
const SCREEN_NAME = /^[a-z][a-z\d_.]{1,31}$/i;

/** Turns links to people and communities into VK mentions with their names. */
export async function resolveVkMentions(text: string, vkCall: VkCall): Promise<string> {
  const mentions = new Map<string, string | null>();
  mapOutsideWikiLinks(text, (run) => {
    for (const [, path = ''] of run.matchAll(PAGE_LINK)) mentions.set(path, null);
    return run;
  });
  for (const path of mentions.keys()) mentions.set(path, await findMention(path, vkCall));
  return mapOutsideWikiLinks(text, (run) =>
    run.replace(PAGE_LINK, (link, path: string) => mentions.get(path) ?? link),
  );
}

async function findMention(path: string, vkCall: VkCall): Promise<string | null> {
  const ownerId = await findOwnerId(path, vkCall);
  const name = ownerId && (await findName(ownerId, vkCall));
  if (!name) return null;
  const caption = name.replaceAll('[', '(').replaceAll(']', ')');
  return `[${ownerId > 0 ? 'id' : 'club'}${Math.abs(ownerId)}|${caption}]`;
}

async function findOwnerId(path: string, vkCall: VkCall): Promise<number | null> {
  const [, kind, id] = NUMBERED_PAGE.exec(path) ?? [];
  if (kind) return kind.toLowerCase() === 'id' ? Number(id) : -Number(id);
  if (!SCREEN_NAME.test(path)) return null;
  const found = await vkCall('utils.resolveScreenName', { screen_name: path });
  return getResolvedOwnerId(found as ResolvedName | null);
}

async function findName(ownerId: number, vkCall: VkCall): Promise<string> {
  if (ownerId > 0) {
    type Person = { first_name?: string; last_name?: string };
    const people = (await vkCall('users.get', { user_ids: ownerId })) as Person[] | null;
    return [people?.[0]?.first_name, people?.[0]?.last_name].filter(Boolean).join(' ').trim();
  }
  const community = unwrapCommunity(await vkCall('groups.getById', { group_ids: -ownerId }));
  return String((community as { name?: string } | undefined)?.name ?? '').trim();
}
