import { useMutation, useQueryClient } from '@tanstack/react-query';
import { LAST_POST_TIME_PREFIX } from '@/post/lastPost/useLastPostTime';
import type { PostCreate } from '@/records/posts/posts';
import { WALL_POSTS_PREFIX } from '@/vk/wallPost';
import { GARAGE_KEY } from '../scope/garageScope';
import { markFirstPostDoneFromCache } from './firstPost';
import { publishPost } from './publishPost';

export function useCreatePost() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (body: PostCreate) => publishPost(body),
    onSuccess: (post) => {
      if (!post.publish_errors?.length) markFirstPostDoneFromCache(client);
    },
    onSettled: () => {
      for (const queryKey of [GARAGE_KEY, WALL_POSTS_PREFIX, LAST_POST_TIME_PREFIX]) {
        void client.invalidateQueries({ queryKey });
      }
    },
  });
}
