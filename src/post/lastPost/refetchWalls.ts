import type { QueryClient } from '@tanstack/react-query';
import { WALL_POSTS_PREFIX } from '@/vk/wallPost';
import { LAST_POST_TIME_PREFIX } from './useLastPostTime';

/** Call it after a publication, or after anything else that may have changed the posts on a wall. */
export function refetchWalls(cache: QueryClient) {
  for (const queryKey of [WALL_POSTS_PREFIX, LAST_POST_TIME_PREFIX]) {
    void cache.invalidateQueries({ queryKey });
  }
}
