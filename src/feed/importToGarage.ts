import { isCancel } from 'axios';
import { create } from 'zustand';
import { api } from '@/core/api/api';
import { clientErrorStatus, verifyWrite } from '@/core/api/outcome';
import { createUnconfirmedRequests } from '@/core/api/unconfirmedRequests';
import { anyNonEmptyReply, validateReply } from '@/core/api/validateReply';
import type { WithActiveGroupSynced } from '@/core/community/useActiveGroupPersistence';
import {
  assertAccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
  subscribeAccountSession,
} from '@/core/session/accountSession';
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

/** Running imports by the post's URL, for all screens: a second press must not create a second garage post. */
const useRunningImports = create<Record<string, boolean | undefined>>(() => ({}));
subscribeAccountSession(() => useRunningImports.setState({}, true));

export const useIsImporting = (source: string) => useRunningImports((all) => all[source] === true);

/** URLs of posts whose import got no reply and may have succeeded. */
const unconfirmed = createUnconfirmedRequests('@garage_doubts');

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
 * Imports a found post into the garage with a request to `path`. Idempotent: after a lost reply it looks
 * whether the post has arrived before it tries again. False if the post was there already or is being
 * imported, so that no success is announced.
 */
export async function importToGarage(
  post: ImportedPost,
  path: string,
  withActiveGroupSynced: WithActiveGroupSynced,
  readReply: RecordReader<unknown> = anyNonEmptyReply,
): Promise<boolean> {
  const { source_url } = post;
  if (useRunningImports.getState()[source_url]) return false;
  useRunningImports.setState({ [source_url]: true });
  const session = captureAccountSession();
  let isOutcomeOpen = false;

  async function save() {
    const wasUnconfirmed = await unconfirmed.add(source_url);
    // After a restart the app no longer knows what it has imported, so the garage is asked.
    const isInGarage = (await findInGarage(post, !wasUnconfirmed)) !== undefined;
    assertAccountSession(session);
    if (!isInGarage) {
      const findSaved = async () => (await findInGarage(post)) && true;
      const send = async () => validateReply((await api.post(path, post)).data, readReply);
      await verifyWrite(send(), findSaved);
    }
    assertAccountSession(session);
    markImported(source_url);
    if (isInGarage && !wasUnconfirmed) toast.info('Этот пост уже в Гараже');
    return !isInGarage || wasUnconfirmed;
  }

  try {
    return await withActiveGroupSynced(save);
  } catch (error) {
    isOutcomeOpen = clientErrorStatus(error) === undefined;
    throw error;
  } finally {
    if (isAccountSessionCurrent(session)) {
      if (!isOutcomeOpen) await unconfirmed.remove(source_url);
      useRunningImports.setState({ [source_url]: undefined });
    }
  }
}
