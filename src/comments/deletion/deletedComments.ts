import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { create } from 'zustand';
import { clientErrorStatus, isOutcomeUnknown, verifyWrite } from '@/core/api/outcome';
import { createUnconfirmedRequests } from '@/core/api/unconfirmedRequests';
import { VkApiError } from '@/core/api/vkProxy';
import { normalizeGroupId } from '@/core/community/communityIds';
import {
  accountStorageKey,
  captureAccountSession,
  isAccountSessionCurrent,
  subscribeAccountSession,
} from '@/core/session/accountSession';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { isCommentGone } from './isCommentGone';

// The service gathers comments from time to time, and the device keeps a copy: both can still hold what
// was deleted here a moment ago. So what is deleted is remembered, and shown nowhere again.

const KEPT = 300;

const useMarks = create<{ marks: readonly string[] }>(() => ({ marks: [] }));
const doubts = createUnconfirmedRequests('@comment_doubts');
let restored: Promise<string[]> | undefined;

subscribeAccountSession(() => {
  restored = undefined;
  useMarks.setState({ marks: [] });
});

const storageKey = () => accountStorageKey('@deleted_comments');

/** Names a comment by its community's number, or the wall's owner, and its own. */
export const deletedMark = (owner: string | number, id: number) =>
  `${typeof owner === 'number' ? Math.abs(owner) : normalizeGroupId(owner)}_${id}`;

/** Gives what was being deleted when the app ended; it is out of sight too until somebody has looked. */
export function restoreDeletedComments(): Promise<string[]> {
  restored ??= (async () => {
    const session = captureAccountSession();
    const [kept, begun] = await Promise.all([
      getDeviceItem(storageKey()).catch(() => null),
      doubts.read(),
    ]);
    if (!isAccountSessionCurrent(session)) return [];
    keep((marks) => [...(kept?.split(' ') ?? []), ...begun, ...marks]);
    return begun;
  })();
  return restored;
}

/** The marks of all that was deleted here, or is about to be. */
export function useDeletedComments(): readonly string[] {
  const client = useQueryClient();
  const vk = useAdminVkApi();
  useEffect(() => {
    void restoreDeletedComments().then(async (begun) => {
      if (!vk) return;
      // The first screen to come takes them all.
      for (const mark of begun.splice(0)) {
        await settle(mark, await isCommentGone(client, vk, mark).catch(() => undefined));
      }
    });
  }, [client, vk]);
  return useMarks(({ marks }) => marks);
}

function keep(change: (marks: readonly string[]) => readonly string[]) {
  useMarks.setState(({ marks }) => ({ marks: change(marks).slice(-KEPT) }));
}

/** It comes back unless it is gone; when nobody knows, the next start looks. */
async function settle(mark: string, isGone: boolean | undefined) {
  if (isGone) {
    await restoreDeletedComments();
    await setDeviceItem(storageKey(), useMarks.getState().marks.join(' ')).catch(() => {});
  } else {
    keep((marks) => marks.filter((each) => each !== mark));
  }
  if (isGone !== undefined) await doubts.remove(mark);
}

/**
 * Takes a comment out of sight at once and deletes it with `send`. `isGone` finds out what a failure leaves
 * open, also when somebody else was faster.
 */
export async function deleteComment(
  mark: string,
  send: () => Promise<unknown>,
  isGone: () => Promise<boolean>,
): Promise<void> {
  const session = captureAccountSession();
  keep((marks) => [...marks, mark]);
  await doubts.add(mark);
  try {
    const isDoubtful = (error: unknown) =>
      isOutcomeUnknown(error) || error instanceof VkApiError || clientErrorStatus(error) === 404;
    await verifyWrite<unknown>(send(), async () => (await isGone()) || undefined, isDoubtful);
  } catch (error) {
    if (isAccountSessionCurrent(session)) {
      await settle(mark, isOutcomeUnknown(error) ? undefined : false);
    }
    throw error;
  }
  if (isAccountSessionCurrent(session)) await settle(mark, true);
}
