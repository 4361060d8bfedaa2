import { isCancel } from 'axios';
import { api } from '@/core/api/api';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { validateReply } from '@/core/api/validateReply';
import { getSessionCache } from '@/core/cache/sessionCache';
import { isSameCommunity } from '@/core/community/communityIds';
import type { WithActiveGroupSynced } from '@/core/community/useActiveGroupPersistence';
import { toast } from '@/core/toast';
import { createGarageApi } from '@/garage/data/api/createGarageApi';
import { findInGarage, isInGarage } from '@/garage/data/findInGarage';
import { getCachedItems, isGarageWhole } from '@/garage/data/garageList';
import { getImportKey, markImported } from '@/garage/data/importedPosts';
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

/** By the posts' URLs and communities, for all screens: a second press must not create a second garage post. */
const imports = createOnceRunner('garage_imports');

export const useIsImporting = (source: string, groupId: string | null) =>
  imports.useStatus(getImportKey(source, groupId)) !== undefined;

/** Finds the post in the garage by its source URL, also after its publication. `groupId`: of this community. */
const findImported =
  ({ source_url }: ImportedPost, groupId?: string | null) =>
  (items: GarageItem[]) =>
    items.find(
      (item) =>
        item.source_url === source_url &&
        (!groupId || !item.target_group || isSameCommunity(item.target_group, groupId)),
    );

/**
 * The community that the service has saved the post for: the parser's own, or the active one. Undefined
 * if that can't be found out.
 */
export async function findImportedGroupId(post: ImportedPost): Promise<string | null | undefined> {
  try {
    return findImported(post)((await createGarageApi().list()).items)?.target_group;
  } catch (error) {
    if (isCancel(error)) throw error;
    return undefined;
  }
}

async function isImported(find: (items: GarageItem[]) => GarageItem | undefined) {
  const api = createGarageApi();
  const { queryClient } = getSessionCache();
  if (!isGarageWhole(queryClient, PERSONAL_SCOPE)) return Boolean(await findInGarage(api, find));
  // A long garage takes a hundred requests, which a loaded one saves.
  if (find((await api.list()).items)) return true;
  const loaded = find(getCachedItems(queryClient, PERSONAL_SCOPE) ?? []);
  if (!loaded) return false;
  // Another device may have deleted it.
  return isInGarage(api, loaded.id);
}

/**
 * Imports a found post into the garage with a request to `path`, exactly once for the community `groupId`. False if it
 * was there already, so that no success is announced.
 */
export async function importToGarage(
  post: ImportedPost,
  groupId: string | null,
  path: string,
  withActiveGroupSynced: WithActiveGroupSynced,
  readReply?: RecordReader<unknown>,
): Promise<boolean> {
  const isThere = () => isImported(findImported(post, groupId));
  const isNew = await imports.change(getImportKey(post.source_url, groupId), {
    findDone: async () => (await isThere()) || undefined,
    send: () =>
      withActiveGroupSynced(async () => {
        // It can have been imported on another device, or long ago: the screen knows only the loaded posts.
        if (await isThere()) return false;
        const { data } = await api.post(path, post);
        if (readReply) validateReply(data, readReply);
        return true;
      }),
  });
  markImported(post.source_url, groupId);
  fireShowOwnGarage();
  if (!isNew) toast.info('Этот пост уже добавлен');
  return isNew;
}
