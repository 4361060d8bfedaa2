import type { QueryClient } from '@tanstack/react-query';
import { WALL_POSTS_PREFIX } from '@/vk/wallPost';
import { LAST_POST_TIME_PREFIX } from './useLastPostTime';

/** After a publication, or whatever else may have changed what stands on the walls. */
export function reloadWalls(cache: QueryClient) {
  for (const queryKey of [WALL_POSTS_PREFIX, LAST_POST_TIME_PREFIX]) {
    void cache.invalidateQueries({ queryKey });
  }
}
