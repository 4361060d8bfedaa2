import { useMutation, useQueryClient } from '@tanstack/react-query';
import { LAST_POST_TIME_PREFIX } from '@/post/lastPost/useLastPostTime';
import type { Post, PostCreate } from '@/records/posts';
import { generateUuidv7, utcNow } from '@/records/stamps';
import { WALL_POSTS_PREFIX } from '@/vk/wallPostsPrefix';
import { GARAGE_KEY } from '../scope/garageScope';
import { markFirstPostDoneFromCache } from './firstPost';
import { publishPost } from './publishPost';

const POSTS_KEY = ['posts'] as const;

export function useCreatePost(
  createPost: (body: PostCreate) => Promise<Post> = (body) => publishPost(body),
) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: createPost,
    onMutate: async (body) => {
      await client.cancelQueries({ queryKey: POSTS_KEY });
      const before = client.getQueryData<unknown[]>(POSTS_KEY);
      const now = utcNow();
      const provisional = {
        ...body,
        id: generateUuidv7(),
        created_at: now,
        updated_at: now,
        is_deleted: false,
        channels: [],
      };
      client.setQueryData(POSTS_KEY, [...(before ?? []), provisional]);
      return { before };
    },
    onError: (_error, _body, context) => {
      if (context?.before) client.setQueryData(POSTS_KEY, context.before);
      else client.removeQueries({ queryKey: POSTS_KEY, exact: true });
    },
    onSuccess: (post) => {
      if (!post.publish_errors?.length) markFirstPostDoneFromCache(client);
    },
    onSettled: () => {
      for (const queryKey of [POSTS_KEY, GARAGE_KEY, WALL_POSTS_PREFIX, LAST_POST_TIME_PREFIX]) {
        client.invalidateQueries({ queryKey });
      }
    },
  });
}
