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

/** What the service makes a post of the garage from. */
export type ImportedPost = {
  text: string;
  attachments: { type: string; url: string }[];
  source_url: string;
  source_group_name: string;
};

/** By the posts' addresses: a second press must not make a second record, from whatever screen it comes. */
const useRunning = create<Record<string, boolean | undefined>>(() => ({}));
subscribeAccountSession(() => useRunning.setState({}, true));

export const useIsSaving = (source: string) => useRunning((all) => all[source] === true);

/** The addresses of posts that may have arrived without a word. */
const doubts = createUnconfirmedRequests('@garage_doubts');

/** The garage's record of it, perhaps edited there, unless it has gone out; `newest`: among what came last. */
async function findWaiting({ source_url }: ImportedPost, newest = false) {
  const garage = createGarageApi();
  for (let offset = 0; ; offset += GARAGE_PAGE_SIZE) {
    const { items, total } = await garage.list(offset);
    const item = items.find((each) => each.source_url === source_url && each.status !== 'sent');
    if (item || newest || items.length === 0 || offset + GARAGE_PAGE_SIZE >= total) return item;
  }
}

/** The community that the service has chosen for it: the parser's own, or the active one. */
export async function communityOfTaken(post: ImportedPost): Promise<string | null | undefined> {
  try {
    return (await findWaiting(post, true))?.target_group;
  } catch (error) {
    if (isCancel(error)) throw error;
    return undefined;
  }
}

/**
 * Puts a found post into the garage by the request `path`, once: after a lost reply the garage itself is
 * asked. False when it was there or on its way already, so that there is no success to tell of.
 */
export async function saveToGarage(
  post: ImportedPost,
  path: string,
  withActiveGroupSynced: WithActiveGroupSynced,
  readReply: RecordReader<unknown> = anyNonEmptyReply,
): Promise<boolean> {
  const { source_url } = post;
  if (useRunning.getState()[source_url]) return false;
  useRunning.setState({ [source_url]: true });
  const session = captureAccountSession();
  let isInDoubt = false;

  async function save() {
    const wasInDoubt = await doubts.add(source_url);
    // A restart has forgotten what was taken before it.
    const isThere = (await findWaiting(post, !wasInDoubt)) !== undefined;
    assertAccountSession(session);
    if (!isThere) {
      const look = async () => (await findWaiting(post)) && true;
      const send = async () => validateReply((await api.post(path, post)).data, readReply);
      await verifyWrite(send(), look);
    }
    assertAccountSession(session);
    markImported(source_url);
    if (isThere && !wasInDoubt) toast.info('Этот пост уже в Гараже');
    return !isThere || wasInDoubt;
  }

  try {
    return await withActiveGroupSynced(save);
  } catch (error) {
    isInDoubt = clientErrorStatus(error) === undefined;
    throw error;
  } finally {
    if (isAccountSessionCurrent(session)) {
      if (!isInDoubt) await doubts.remove(source_url);
      useRunning.setState({ [source_url]: undefined });
    }
  }
}
