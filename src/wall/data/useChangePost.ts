import { useMutation } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { refetchNewest } from '@/core/cache/listFreshness';
import { updateCachedPost } from './cachedWall';
import type { CommunityPost } from './communityPost';
import { POST_GONE_TEXT, type PostWriteName, writePost } from './postWrites';
import { WALL_KEYS } from './wallKeys';

type Change = { vk: VkProxyClient; post: CommunityPost; write: PostWriteName };

/** Pins, unpins or deletes a post, or opens and closes its comments, and updates the cached wall. */
export function useChangePost() {
  return useMutation({
    meta: { callerTellsError: true },
    // Run one after another, or a slow reply could overwrite the result of a later write.
    scope: { id: 'vk-wall' },
    mutationFn: async ({ vk, post, write }: Change, { client }) => {
      const { now, failure } = await writePost(vk, post, write);
      updateCachedPost(client, post, now);
      if (failure) throw now ? failure : new Error(POST_GONE_TEXT);
    },
    onError: (error, { post }, _ahead, { client }) => {
      if (isOutcomeUnknown(error)) void refetchNewest(client, WALL_KEYS.posts(post.group_id));
    },
  });
}
