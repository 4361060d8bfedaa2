import { isCancel } from 'axios';
import { api } from '@/core/api/api';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { anyNonEmptyReply, validateReply } from '@/core/api/validateReply';
import type { WithActiveGroupSynced } from '@/core/community/useActiveGroupPersistence';
import { toast } from '@/core/toast';
import { createGarageApi } from '@/garage/data/api/createGarageApi';
import { markImported } from '@/garage/data/importedPosts';
import { GARAGE_PAGE_SIZE } from '@/garage/data/scope/garageScope';
import type { RecordReader } from '@/records/recordReader';

/** The request from which the service creates a post in the garage. */
export type ImportedPost = {
  text: string;
  attachments: { type: string; url: string }[];
  source_url: string;
  source_group_name: string;
};

/** By the posts' URLs, for all screens: a second press must not create a second garage post. */
const imports = createOnceRunner('garage_imports');

export const useIsImporting = (source: string) => imports.useStatus(source) !== undefined;

/**
 * Finds an imported post in the garage by its source URL, unless it is published already. `newest`
 * searches only the first page.
 */
async function findInGarage({ source_url }: ImportedPost, newest = false) {
  const garage = createGarageApi();
  for (let offset = 0; ; offset += GARAGE_PAGE_SIZE) {
    const { items, total } = await garage.list(offset);
    const item = items.find((each) => each.source_url === source_url && each.status !== 'sent');
    if (item || newest || items.length === 0 || offset + GARAGE_PAGE_SIZE >= total) return item;
  }
}

/**
 * The community that the service has saved the post for: the parser's own, or the active one. Undefined
 * if that can't be found out.
 */
export async function findImportedGroupId(post: ImportedPost): Promise<string | null | undefined> {
  try {
    return (await findInGarage(post, true))?.target_group;
  } catch (error) {
    if (isCancel(error)) throw error;
    return undefined;
  }
}

/**
 * Imports a found post into the garage with a request to `path`, exactly once. False if it was there already,
 * so that no success is announced.
 */
export async function importToGarage(
  post: ImportedPost,
  path: string,
  withActiveGroupSynced: WithActiveGroupSynced,
  readReply: RecordReader<unknown> = anyNonEmptyReply,
): Promise<boolean> {
  const isNew = await imports.change(post.source_url, {
    findDone: async () => (await findInGarage(post)) && true,
    send: () =>
      withActiveGroupSynced(async () => {
        // It can have been imported on another device, or before the app was started.
        if (await findInGarage(post, true)) return false;
        validateReply((await api.post(path, post)).data, readReply);
        return true;
      }),
  });
  markImported(post.source_url);
  if (!isNew) toast.info('Этот пост уже в Гараже');
  return isNew;
}
