import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { runRepeatable } from '@/core/api/writeOutcome';
import { useActiveGroup } from '@/core/community/activeGroup';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { confirmDeletion } from '@/ui/confirmDeletion';
import { isPublishedFrom } from '@/variables/fillVariables';
import { getPostKey } from '@/vk/wallPost';
import type { CommunityPost } from '../data/communityPost';
import {
  useCancelWallDeleteTimer,
  useScheduleWallDeleteTimer,
  type WallDeleteTimer,
} from '../data/deleteTimers';
import {
  POST_GONE_TEXT,
  POST_WRITES,
  type PostWrite,
  type PostWriteName,
} from '../data/postWrites';
import { useChangePost } from '../data/useChangePost';
import { getMediaRefs } from '../edit/editWallPost';
import { fetchPostToEdit } from '../pinned/pinnedPost';
import { syncPinRenewal } from '../pinned/syncPinRenewal';

/** Writes to published posts and tells the outcome, even if another community's wall is shown by then. */
export function useWallActions(vk: VkProxyClient | undefined) {
  const cache = useQueryClient();
  const { mutateAsync: change } = useChangePost();
  const { mutateAsync: schedule } = useScheduleWallDeleteTimer();
  const { mutateAsync: cancel } = useCancelWallDeleteTimer();
  const { nameIfElsewhere } = useActiveGroup();
  /** Keys of the posts with a running request, one per request. */
  const [busy, setBusy] = useState<readonly string[]>([]);

  /** `describe` says what was done. If something that follows from it fails, the error says so itself. */
  async function run<Result>(
    post: CommunityPost,
    failureText: string,
    act: () => Promise<Result>,
    describe: (result: Result) => string | Promise<string>,
  ) {
    const key = getPostKey(post);
    setBusy((keys) => [...keys, key]);
    try {
      const result = await runRepeatable(`${key} ${failureText}`, act);
      toast.success(nameIfElsewhere(await describe(result), post.group_id));
    } catch (error) {
      tellError(error, failureText);
    }
    setBusy((keys) => keys.filter((_, index) => index !== keys.indexOf(key)));
  }

  return {
    busy,
    write(post: CommunityPost, write: PostWriteName) {
      if (!vk) return;
      const { getResult, successText, failureText }: PostWrite = POST_WRITES[write];
      void run(
        post,
        failureText,
        async () => {
          const now = write === 'delete' ? await confirmPostDeletion(cache, vk, post) : post;
          await change({ vk, post: now, write });
          return now;
        },
        (now) => syncPinRenewal(vk, now, getResult(now), successText),
      );
    },
    cancelTimer(post: CommunityPost, timer: WallDeleteTimer) {
      void run(
        post,
        'Таймер не отменён',
        () => cancel({ vk, post, timer }),
        ({ isPostGone }) =>
          isPostGone ? 'Таймер успел сработать: пост удалён' : 'Таймер удаления отменен',
      );
    },
    /** Resolves with whether the timer sheet may close. */
    async schedule(post: CommunityPost, deleteAt: string, timer: WallDeleteTimer | undefined) {
      const failure = 'Таймер не сохранён';
      try {
        const { isPostGone } = await runRepeatable(`${getPostKey(post)} ${failure}`, () =>
          schedule({ vk, post, timer, deleteAt }),
        );
        const done = 'Таймер удаления сохранен';
        // It would delete only this post, and the next one that the server renews would stay.
        const endRenewal = () =>
          vk ? syncPinRenewal(vk, post, POST_WRITES.unpin.getResult(post), done) : done;
        if (isPostGone) toast.error(POST_GONE_TEXT);
        else void run(post, failure, async () => {}, endRenewal);
        return true;
      } catch (error) {
        tellError(error, failure);
        return false;
      }
    },
  };
}

/**
 * Right before a post is deleted: asks if somebody has corrected it since it was shown. Resolves with the post as it is
 * by now: the server gives a pin that it renews another id.
 */
async function confirmPostDeletion(
  cache: QueryClient,
  vk: VkProxyClient,
  post: CommunityPost,
): Promise<CommunityPost> {
  let now = post;
  await confirmDeletion('Пост', { text: post.text, media: getMediaRefs(post) }, async () => {
    const latest = await fetchPostToEdit(cache, vk, post);
    if (!latest) return undefined;
    now = latest.onWall;
    // The server itself keeps the values in a pinned text up to date.
    const isUpdated = isPublishedFrom(post.text, latest.typed.text);
    return { text: isUpdated ? post.text : now.text, media: getMediaRefs(now) };
  });
  return now;
}
