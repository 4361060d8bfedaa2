import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useEffect } from 'react';
import { create } from 'zustand';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import type { VkProxyClient } from '@/core/api/vkProxy';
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
const deletions = createOnceRunner('comment_deletions');
let restored: Promise<string[]> | undefined;

subscribeAccountSession(() => {
  restored = undefined;
  useMarks.setState({ marks: [] });
});

const storageKey = () => accountStorageKey('@deleted_comments');

/** Names a comment by its community's number, or the wall's owner, and its own. */
export const getCommentKey = (owner: string | number, id: number) =>
  `${typeof owner === 'number' ? Math.abs(owner) : normalizeGroupId(owner)}_${id}`;

/** Gives what was being deleted when the app ended; it is out of sight too until somebody has looked. */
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

/** The marks of all that was deleted here, or is about to be. */
export function useDeletedComments(): readonly string[] {
  const client = useQueryClient();
  const vk = useAdminVkApi();
  useEffect(() => {
    void restoreDeletedComments().then(async (begun) => {
      if (!vk) return;
      // The first screen to come takes them all.
      for (const mark of begun.splice(0)) {
        const isGone = await isCommentGone(client, vk, mark).catch(() => undefined);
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

/** Comments that seem to be restored are visible again on this device too, once VK has confirmed it. */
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
  try {
    await deletions.change<unknown>(mark, {
      send,
      findDone: async () => (await isGone()) || undefined,
    });
  } catch (error) {
    // A cancelled one has left the account, or another press is still deleting it.
    if (!isCancel(error)) await showAgain([mark]);
    throw error;
  }
  if (isAccountSessionCurrent(session)) await store();
}
