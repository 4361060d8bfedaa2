import { type QueryClient, useMutation } from '@tanstack/react-query';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { changeWall, removePosts, withPinned, withPost } from './changeWall';
import type { CommunityPost } from './communityPost';
import { POST_GONE_TEXT, type PostWriteName, writePost } from './postWrites';
import { WALL_KEYS } from './wallKeys';
import { type PostsByIds, withChanged } from './wallPosts';

type Change = { vk: VkProxyClient; post: CommunityPost; write: PostWriteName };

/** Lays a post as it is now into what is loaded of its wall; nothing when it is gone. */
export async function showPost(
  cache: QueryClient,
  post: CommunityPost,
  now: CommunityPost | undefined,
) {
  // Where it is shown by its number, it stands in a list of its own.
  cache.setQueriesData<PostsByIds>(
    { queryKey: WALL_KEYS.postsByIds(post.group_id) },
    (shown) => shown && withChanged(shown, post, now),
  );
  if (!now) return removePosts(cache, post.group_id, [post]);
  await changeWall(cache, post.group_id, (data) =>
    now.is_pinned ? withPinned(data, now) : withPost(data, now),
  );
}

/** Pins, deletes and the like; the wall shows at once what VK has made of it. */
export function useChangePost() {
  return useMutation({
    meta: { callerTellsError: true },
    // One after another: the wall shows what the last press made of it, whichever reply takes longer.
    scope: { id: 'vk-wall' },
    mutationFn: async ({ vk, post, write }: Change, { client }) => {
      const { now, failure } = await writePost(vk, post, write);
      await showPost(client, post, now);
      if (failure) throw now ? failure : new Error(POST_GONE_TEXT);
    },
  });
}
