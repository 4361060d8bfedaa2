import type { QueryClient } from '@tanstack/react-query';
import { VK_WALL_COMMENTS } from '@/comments/thread/wallComments';
import { WALL_POSTS_PREFIX } from '@/vk/wallPost';
import { WALL_COMMENTS_KEY } from './recent/recentComments';

/** Called after an answer or a deletion. */
export function refetchComments(client: QueryClient) {
  for (const queryKey of [WALL_COMMENTS_KEY, VK_WALL_COMMENTS]) {
    void client.invalidateQueries({ queryKey });
  }
  // The wall shows the number of comments. It is refetched only once it is visible again.
  void client.invalidateQueries({ queryKey: WALL_POSTS_PREFIX, refetchType: 'none' });
}
