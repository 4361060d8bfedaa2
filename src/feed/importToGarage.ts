import { isCancel } from 'axios';
import { api } from '@/core/api/api';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { validateReply } from '@/core/api/validateReply';
import { clientErrorStatus } from '@/core/api/writeOutcome';
import { getSessionCache } from '@/core/cache/sessionCache';
import { isSameCommunity } from '@/core/community/communityIds';
import type { WithActiveGroupSynced } from '@/core/community/useActiveGroupPersistence';
import { toast } from '@/core/toast';
import { createGarageApi } from '@/garage/data/api/createGarageApi';
import { findInGarage } from '@/garage/data/findInGarage';
import { getCachedItems, isGarageWhole } from '@/garage/data/garageList';
import { getImportKey, isWaiting, markImported } from '@/garage/data/importedPosts';
import { PERSONAL_SCOPE } from '@/garage/data/scope/garageScope';
import { fireShowOwnGarage } from '@/navigation/navigationEvents';
import type { GarageItem } from '@/records/posts/garage';
import type { RecordReader } from '@/records/recordReader';

/** The request from which the service creates a post in the garage. */
export type ImportedPost = {
  text: string;
  attachments: { type: string; url: string }[];
  source_url: string;
  source_group_name: string;
};

const PUBLISHED_TEXT = 'Этот пост уже вышел. Чтобы добавить его снова, нажмите ещё раз';

/** By the posts' URLs and communities, for all screens: a second press must not create a second garage post. */
const imports = createOnceRunner('garage_imports');

export const useIsImporting = (source: string, groupId: string | null) =>
  imports.useStatus(getImportKey(source, groupId)) !== undefined;

/** `groupId`: for this community. */
const isImportOf = (
  { source_url }: ImportedPost,
  item: GarageItem,
  groupId?: string | null,
): boolean =>
  item.source_url === source_url &&
  (!groupId || !item.target_group || isSameCommunity(item.target_group, groupId));

/**
 * The community that the service has saved the post for: the parser's own, or the active one. Undefined
 * if that can't be found out.
 */
export async function findImportedGroupId(post: ImportedPost): Promise<string | null | undefined> {
  try {
    const { items } = await createGarageApi().list();
    return items.find((item) => isImportOf(post, item))?.target_group;
  } catch (error) {
    if (isCancel(error)) throw error;
    return undefined;
  }
}

/** All posts that were imported from this one and are in the user's own garage, published ones too. */
async function loadImported(post: ImportedPost, groupId: string | null): Promise<GarageItem[]> {
  const api = createGarageApi();
  const found = new Map<string, GarageItem>();
  const collect = (items: readonly GarageItem[]) => {
    for (const item of items) if (isImportOf(post, item, groupId)) found.set(item.id, item);
  };
  const { queryClient } = getSessionCache();
  if (!isGarageWhole(queryClient, PERSONAL_SCOPE)) {
    await findInGarage(api, collect);
    return [...found.values()];
  }
  // A long garage takes a hundred requests, which a loaded one saves.
  collect((await api.list()).items);
  for (const item of getCachedItems(queryClient, PERSONAL_SCOPE) ?? []) {
    if (found.has(item.id) || !isImportOf(post, item, groupId)) continue;
    const fresh = await api.getFresh(item.id).catch((error) => {
      if (clientErrorStatus(error) !== 404) throw error;
    });
    if (fresh) collect([fresh]);
  }
  return [...found.values()];
}

/**
 * Imports a found post into the garage with a request to `path`, exactly once for the community `groupId`. False if it
 * is there already, so that no success is announced: only a published one can be imported again.
 */
export async function importToGarage(
  post: ImportedPost,
  groupId: string | null,
  path: string,
  withActiveGroupSynced: WithActiveGroupSynced,
  readReply?: RecordReader<unknown>,
): Promise<boolean> {
  let imported: readonly GarageItem[] | undefined;
  const load = async () => {
    imported = await loadImported(post, groupId);
    return imported;
  };
  const result = await imports.create(getImportKey(post.source_url, groupId), {
    load,
    body: post.source_url,
    isCreatedFrom: () => true,
    send: () =>
      withActiveGroupSynced(async () => {
        // It can have been imported on another device, or long ago: the screen knows only the loaded posts.
        if ((imported ?? (await load())).some(isWaiting)) return 'waits' as const;
        const { data } = await api.post(path, post);
        if (readReply) validateReply(data, readReply);
        return 'added' as const;
      }),
  });
  // After a lost reply the post is found there, perhaps weeks later, when it is published.
  const isNew = result === 'added' || (result !== 'waits' && isWaiting(result));
  if (isNew || result === 'waits') markImported(post.source_url, groupId);
  fireShowOwnGarage();
  if (!isNew) toast.info(result === 'waits' ? 'Этот пост уже добавлен' : PUBLISHED_TEXT);
  return isNew;
}
