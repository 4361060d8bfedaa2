import { useEffect } from 'react';
import { create } from 'zustand';
import { normalizeGroupId } from '@/core/community/normalizeGroupId';
import { isOutcomeUnknown, refusalStatus, replyOrLook } from '@/core/service/outcome';
import { VkApiError, type VkProxyClient } from '@/core/service/vkProxy';
import {
  accountStorageKey,
  captureAccountSession,
  isAccountSessionCurrent,
  subscribeAccountSession,
} from '@/core/session/accountSession';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { findComment } from '@/vk/wallComments';

// The service gathers comments from time to time, and the device keeps a copy: both can still hold what
// was deleted here a moment ago. So what is deleted is remembered, and shown nowhere again.

const KEPT = 300;

const useMarks = create<{ marks: readonly string[] }>(() => ({ marks: [] }));
let restored: Promise<void> | undefined;

subscribeAccountSession(() => {
  restored = undefined;
  useMarks.setState({ marks: [] });
});

const storageKey = () => accountStorageKey('@deleted_comments');

/** Names a comment by its community's number, or the wall's owner, and its own. */
export const deletedMark = (owner: string | number, id: number) =>
  `${typeof owner === 'number' ? Math.abs(owner) : normalizeGroupId(owner)}_${id}`;

export function restoreDeletedComments(): Promise<void> {
  restored ??= (async () => {
    const session = captureAccountSession();
    const kept = await getDeviceItem(storageKey()).catch(() => null);
    if (!kept || !isAccountSessionCurrent(session)) return;
    useMarks.setState(({ marks }) => ({ marks: [...kept.split(' '), ...marks] }));
  })();
  return restored;
}

/** The marks of all that was deleted here, or is about to be. */
export function useDeletedComments(): readonly string[] {
  useEffect(() => {
    void restoreDeletedComments();
  }, []);
  return useMarks(({ marks }) => marks);
}

function keep(change: (marks: readonly string[]) => readonly string[]) {
  useMarks.setState(({ marks }) => ({ marks: change(marks).slice(-KEPT) }));
}

/**
 * Takes a comment out of sight at once and deletes it with `send`. `isGone` finds out what a failure leaves
 * open, also when somebody else was faster; it comes back only when it is still there.
 */
export async function deleteComment(
  mark: string,
  send: () => Promise<unknown>,
  isGone: () => Promise<boolean>,
): Promise<void> {
  const session = captureAccountSession();
  keep((marks) => [...marks, mark]);
  try {
    const isDoubtful = (error: unknown) =>
      isOutcomeUnknown(error) || error instanceof VkApiError || refusalStatus(error) === 404;
    await replyOrLook<unknown>(send(), async () => (await isGone()) || undefined, isDoubtful);
  } catch (error) {
    if (isAccountSessionCurrent(session)) keep((marks) => marks.filter((each) => each !== mark));
    throw error;
  }
  if (!isAccountSessionCurrent(session)) return;
  await restoreDeletedComments();
  await setDeviceItem(storageKey(), useMarks.getState().marks.join(' ')).catch(() => {});
}

/** Deletes a comment on the user's own behalf, on the wall where it stands. */
export const deleteThreadComment = (
  vk: VkProxyClient,
  { owner_id }: { owner_id: number },
  id: number,
) =>
  deleteComment(
    deletedMark(owner_id, id),
    () => vk.call('wall.deleteComment', { owner_id, comment_id: id }),
    async () => !(await findComment(vk, { owner_id, id })),
  );
