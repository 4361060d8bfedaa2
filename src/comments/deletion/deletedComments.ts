import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useEffect } from 'react';
import { create } from 'zustand';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { askUntilAnswered } from '@/core/api/writeOutcome';
import { toCommunityKey } from '@/core/community/communityIds';
import {
  accountStorageKey,
  captureAccountSession,
  isAccountSessionCurrent,
  subscribeAccountSession,
} from '@/core/session/accountSession';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { isCommentGone } from './isCommentGone';

// The service collects new comments only from time to time, and the device caches them: both can still return a
// comment that was deleted a moment ago. So deleted comments are remembered and hidden everywhere.

const KEPT = 300;

const useMarks = create<{ marks: readonly string[] }>(() => ({ marks: [] }));
const deletions = createOnceRunner('comment_deletions');
let restored: Promise<string[]> | undefined;

subscribeAccountSession(() => {
  restored = undefined;
  useMarks.setState({ marks: [] });
});

const storageKey = () => accountStorageKey('@deleted_comments');

/** The key of a comment: the id of its community or of the wall's owner, and its own id. */
export const getCommentKey = (owner: string | number, id: number) =>
  `${typeof owner === 'number' ? Math.abs(owner) : toCommunityKey(owner)}_${id}`;

/**
 * Resolves with the keys of comments whose deletion was running when the app ended. They stay hidden until
 * their outcome has been verified.
 */
export function restoreDeletedComments(): Promise<string[]> {
  restored ??= (async () => {
    const session = captureAccountSession();
    const [kept, begun] = await Promise.all([
      getDeviceItem(storageKey()).catch(() => null),
      deletions.readUnconfirmed(),
    ]);
    if (!isAccountSessionCurrent(session)) return [];
    keep((marks) => [...(kept?.split(' ') ?? []), ...begun, ...marks]);
    return begun;
  })();
  return restored;
}

/** The keys of all comments that were deleted on this device, or are being deleted. */
export function useDeletedComments(): readonly string[] {
  const client = useQueryClient();
  const vk = useAdminVkApi();
  useEffect(() => {
    void restoreDeletedComments().then(async (begun) => {
      if (!vk) return;
      // Emptied, so that only the first screen verifies them.
      for (const mark of begun.splice(0)) {
        const check = () => isCommentGone(client, vk, mark);
        const isGone = await askUntilAnswered(check).catch(() => undefined);
        await (isGone ? store() : showAgain([mark]));
        if (isGone !== undefined) await deletions.confirm(mark);
      }
    });
  }, [client, vk]);
  return useMarks(({ marks }) => marks);
}

function keep(change: (marks: readonly string[]) => readonly string[]) {
  useMarks.setState(({ marks }) => ({ marks: change(marks).slice(-KEPT) }));
}

async function store() {
  await restoreDeletedComments();
  await setDeviceItem(storageKey(), useMarks.getState().marks.join(' ')).catch(() => {});
}

/** Shows restored comments again on this device too, once VK has confirmed that they are there. */
export async function showRestoredComments(
  client: QueryClient,
  vk: VkProxyClient,
  restoredMarks: readonly string[],
) {
  await restoreDeletedComments();
  const isBeingDeleted = async (mark: string) => (await deletions.readUnconfirmed()).includes(mark);
  for (const mark of useMarks.getState().marks.filter((each) => restoredMarks.includes(each))) {
    if (await isBeingDeleted(mark)) continue;
    const isGone = await isCommentGone(client, vk, mark).catch(() => true);
    if (!isGone && !(await isBeingDeleted(mark))) await showAgain([mark]);
  }
}

export async function showAgain(shown: readonly string[]) {
  await restoreDeletedComments();
  keep((marks) => marks.filter((each) => !shown.includes(each)));
  await store();
}

/**
 * Hides a comment at once and deletes it with `send`. After a failure `isGone` checks whether it was deleted
 * all the same, perhaps by somebody else.
 */
export async function deleteComment(
  mark: string,
  send: () => Promise<unknown>,
  isGone: () => Promise<boolean>,
): Promise<void> {
  const session = captureAccountSession();
  keep((marks) => [...marks, mark]);
  try {
    await deletions.change(mark, {
      send,
      findDone: async () => (await isGone()) || undefined,
    });
  } catch (error) {
    // After a cancellation the comment belongs to a former account, or an earlier press is still deleting it.
    if (!isCancel(error)) await showAgain([mark]);
    throw error;
  }
  if (isAccountSessionCurrent(session)) await store();
}
