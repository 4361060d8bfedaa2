import type { QueryClient } from '@tanstack/react-query';
import { VK_WALL_COMMENTS } from '@/comments/thread/wallComments';
import { WALL_POSTS_PREFIX } from '@/vk/wallPost';
import { WALL_COMMENTS_KEY } from './recent/recentComments';

/** After an answer or a deletion: under their posts and among the recent ones. */
export function reloadComments(client: QueryClient) {
  for (const queryKey of [WALL_COMMENTS_KEY, VK_WALL_COMMENTS]) {
    void client.invalidateQueries({ queryKey });
  }
  // The wall counts them: it is loaded anew when it shows again.
  void client.invalidateQueries({ queryKey: WALL_POSTS_PREFIX, refetchType: 'none' });
}
