import { useState } from 'react';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { useActiveGroup } from '@/core/community/activeGroup';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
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
import { endPinRenewal, resumePinRenewal, syncPinRenewal } from '../pinned/syncPinRenewal';

/** Writes to published posts and tells the outcome, even if another community's wall is shown by then. */
export function useWallActions(vk: VkProxyClient | undefined) {
  const { mutateAsync: change } = useChangePost();
  const { mutateAsync: schedule } = useScheduleWallDeleteTimer();
  const { mutateAsync: cancel } = useCancelWallDeleteTimer();
  const { nameIfElsewhere } = useActiveGroup();
  /** Keys of the posts with a running request, one per request. */
  const [busy, setBusy] = useState<readonly string[]>([]);

  async function run(post: CommunityPost, act: () => Promise<string>) {
    const key = getPostKey(post);
    setBusy((keys) => [...keys, key]);
    try {
      toast.success(nameIfElsewhere(await act(), post.group_id));
    } catch (error) {
      tellError(error);
    }
    setBusy((keys) => keys.filter((_, index) => index !== keys.indexOf(key)));
  }

  return {
    busy,
    write(post: CommunityPost, write: PostWriteName) {
      if (!vk) return;
      void run(post, async () => {
        await change({ vk, post, write });
        const { getResult, successText }: PostWrite = POST_WRITES[write];
        return syncPinRenewal(post, getResult(post), successText);
      });
    },
    cancelTimer(post: CommunityPost, timer: WallDeleteTimer) {
      void run(post, async () => {
        const { isPostGone } = await cancel({ vk, post, timer });
        return isPostGone
          ? 'Таймер успел сработать: пост удалён'
          : resumePinRenewal(post, 'Таймер удаления отменен');
      });
    },
    /** Rejects on failure: the timer sheet shows the error and stays open. */
    async schedule(post: CommunityPost, deleteAt: string) {
      const { isPostGone } = await schedule({ vk, post, deleteAt });
      if (isPostGone) toast.error(POST_GONE_TEXT);
      else void run(post, () => endPinRenewal(post, 'Таймер удаления сохранен'));
    },
  };
}
