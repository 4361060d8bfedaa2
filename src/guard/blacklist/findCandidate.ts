import type { QueryClient } from '@tanstack/react-query';
import { VkApiError } from '@/core/api/VkApiError';
import type { VkProxyClient } from '@/core/api/vkProxy';
import {
  extractVkScreenName,
  getResolvedOwnerId,
  type ResolvedName,
  stripVkHost,
  vkRefToOwnerId,
} from '@/text/links/vkRefs';
import { getCommunityOwnerId } from '@/vk/community';
import { unwrapCommunity } from '@/vk/unwrapCommunity';
import { NO_VK_KEY_TEXT, OWN_GROUP_ERROR } from '../data/bans';

const BAD_REF_ERROR = 'Не похоже на ссылку ВК';
const WALL_REF_ERROR =
  'Это ссылка на запись, а не на человека. Откройте профиль автора и скопируйте ссылку на него';
const NOT_FOUND_ERROR = 'Не нашли такого пользователя или сообщество';
const DEACTIVATED_ERROR = 'Страница удалена или заблокирована';

/** VK's error codes for a page that doesn't exist. */
const MISSING = [100, 113, 125];

/** A person or community that can be banned; the id of a community is negative. */
export type Candidate = { ownerId: number; name: string; photo: string | null };

/**
 * Finds the owner of the page that a typed link, id or short name leads to. The messages of its errors are for
 * the user.
 */
export async function findCandidate(
  client: QueryClient,
  vk: VkProxyClient | undefined,
  gid: string,
  text: string,
): Promise<Candidate> {
  const ref = parseBlacklistRef(text);
  if (!vk) throw new Error(NO_VK_KEY_TEXT);
  try {
    const ownerId = typeof ref === 'number' ? ref : await resolveOwnerId(vk, ref);
    if (String(ownerId) === (await getCommunityOwnerId(client, vk, gid))) {
      throw new Error(OWN_GROUP_ERROR);
    }
    return await loadCandidate(vk, ownerId);
  } catch (error) {
    const isMissing = error instanceof VkApiError && MISSING.includes(error.code);
    throw isMissing ? new Error(NOT_FOUND_ERROR) : error;
  }
}

/** An owner's number, or a short name that VK has to resolve. */
function parseBlacklistRef(text: string): number | string {
  if (/^wall-?\d/i.test(stripVkHost(text))) throw new Error(WALL_REF_ERROR);
  const ref = vkRefToOwnerId(text) ?? extractVkScreenName(text);
  if (!ref) throw new Error(BAD_REF_ERROR);
  return ref;
}

async function resolveOwnerId(vk: VkProxyClient, screen_name: string): Promise<number> {
  const params = { screen_name };
  const found = await vk.call<ResolvedName | null>('utils.resolveScreenName', params);
  const ownerId = getResolvedOwnerId(found);
  if (!ownerId) throw new Error(NOT_FOUND_ERROR);
  return ownerId;
}

type Page = {
  first_name?: string;
  last_name?: string;
  name?: string;
  photo_50?: string;
  deactivated?: string;
};

async function loadCandidate(vk: VkProxyClient, ownerId: number): Promise<Candidate> {
  const fields = 'photo_50';
  const found =
    ownerId > 0
      ? (await vk.call<Page[]>('users.get', { user_ids: ownerId, fields }))[0]
      : unwrapCommunity(await vk.call('groups.getById', { group_id: -ownerId, fields }));
  const page = found as Page | undefined;
  if (!page) throw new Error(NOT_FOUND_ERROR);
  if (page.deactivated) throw new Error(DEACTIVATED_ERROR);
  const name = page.name ?? `${page.first_name ?? ''} ${page.last_name ?? ''}`;
  return { ownerId, name: name.trim() || `id${ownerId}`, photo: page.photo_50 ?? null };
}
