import { createStore } from 'zustand';
import type { PostReachStats } from '@/records/vk/vk';

const BATCH = 30;

type ReachState = {
  /** By post id. Posts without statistics are missing, which doesn't mean a reach of zero. */
  data: ReadonlyMap<number, PostReachStats>;
  isLoading: boolean;
  /** Set if some posts are missing because a request has failed. */
  error: Error | null;
};

/**
 * Loads the reach statistics of a community's posts in batches, one request at a time because of VK's
 * rate limit. The list of posts may grow meanwhile; only its new posts are requested then.
 */
export function createReachLoader(fetchBatch: (postIds: number[]) => Promise<PostReachStats[]>) {
  const store = createStore<ReachState>(() => ({ data: new Map(), isLoading: false, error: null }));
  const { getState, setState } = store;
  let requested: readonly number[] = [];
  let isStopped = false;
  const loaded = new Set<number>();
  const failed = new Set<number>();

  async function load() {
    const getNextBatch = () =>
      requested.filter((id) => !loaded.has(id) && !failed.has(id)).slice(0, BATCH);
    let batch = getNextBatch();
    if (batch.length === 0 || getState().isLoading) return;
    setState({ isLoading: true, error: null });
    for (; batch.length > 0 && !isStopped; batch = getNextBatch()) {
      try {
        const stats = await fetchBatch(batch);
        for (const id of batch) loaded.add(id);
        const entries = stats.map((each) => [each.post_id, each] as const);
        setState({ data: new Map([...getState().data, ...entries]) });
      } catch (error) {
        for (const id of batch) failed.add(id);
        setState({ error: error as Error });
      }
    }
    setState({ isLoading: false });
  }

  return {
    store,
    request(postIds: readonly number[]) {
      requested = postIds;
      isStopped = false;
      void load();
    },
    /** Requests the failed posts again. This isn't automatic, or every new page would repeat them all. */
    retry() {
      failed.clear();
      void load();
    },
    /** Requests the newest posts without statistics again: VK has none in a post's first minutes. */
    refetchNewest() {
      for (const id of requested.slice(0, BATCH).filter((each) => !getState().data.has(each))) {
        loaded.delete(id);
        failed.delete(id);
      }
      void load();
    },
    stop() {
      isStopped = true;
    },
  };
}
