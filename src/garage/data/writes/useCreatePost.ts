import { useMutation, useQueryClient } from '@tanstack/react-query';
import { refetchWalls } from '@/post/lastPost/refetchWalls';
import type { Post, PostCreate } from '@/records/posts/posts';
import { refetchNewPosts } from '../garageList';
import { markFirstPostDoneFromCache } from './firstPost';
import { publishPost } from './publishPost';

export function useCreatePost(
  createPost: (body: PostCreate) => Promise<Post> = (body) => publishPost(body),
) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: createPost,
    meta: { callerTellsError: true },
    onSuccess: (post) => {
      if (!post.publish_errors?.length) markFirstPostDoneFromCache(client);
    },
    onSettled: () => {
      refetchNewPosts(client);
      refetchWalls(client);
    },
  });
}
