import { VK_ALT_DOMAIN, VK_DOMAIN } from '@/core/vkHosts';
import { mapOutsideWikiLinks } from '@/text/links/wikiLinks';
import { unwrapCommunity } from '@/vk/unwrapCommunity';

export type VkCall = (method: string, params: Record<string, unknown>) => Promise<unknown>;

type VkPage = { kind: 'id' | 'club'; id: string };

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
const NUMBERED_PAGE = /^(id|club|public|event)0*(\d+)$/i;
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
  const page = await findPage(path, vkCall);
  const name = page && (await findName(page, vkCall));
  if (!name) return null;
  const caption = name.replaceAll('[', '(').replaceAll(']', ')');
  return `[${page.kind}${page.id}|${caption}]`;
}

async function findPage(path: string, vkCall: VkCall): Promise<VkPage | null> {
  const [, kind, id] = NUMBERED_PAGE.exec(path) ?? [];
  if (kind && id) return { kind: kind.toLowerCase() === 'id' ? 'id' : 'club', id };
  if (!SCREEN_NAME.test(path)) return null;
  const found = (await vkCall('utils.resolveScreenName', { screen_name: path })) as {
    type?: string;
    object_id?: number;
  } | null;
  if (!found?.object_id) return null;
  if (found.type === 'user') return { kind: 'id', id: String(found.object_id) };
  if (found.type === 'group') return { kind: 'club', id: String(found.object_id) };
  return null;
}

async function findName({ kind, id }: VkPage, vkCall: VkCall): Promise<string> {
  if (kind === 'id') {
    type Person = { first_name?: string; last_name?: string };
    const people = (await vkCall('users.get', { user_ids: id })) as Person[] | null;
    return [people?.[0]?.first_name, people?.[0]?.last_name].filter(Boolean).join(' ').trim();
  }
  const community = unwrapCommunity(await vkCall('groups.getById', { group_ids: id }));
  return String((community as { name?: string } | undefined)?.name ?? '').trim();
}
