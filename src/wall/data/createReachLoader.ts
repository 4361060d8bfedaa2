import type { PostReach } from '@/records/vk/vk';

const BATCH = 30;

type ReachState = {
  /** By the post's number. A post that is missing has no figures, which is not the same as nobody. */
  data: ReadonlyMap<number, PostReach>;
  isLoading: boolean;
  /** Why posts have no figures though VK may know them. */
  error: Error | null;
};

/**
 * Loads the figures of one community's posts, a few at a time and one request after another, as VK
 * takes only some calls a second. The list of posts may grow meanwhile; nothing is asked for twice.
 */
export function createReachLoader(ask: (postIds: number[]) => Promise<PostReach[]>) {
  let state: ReachState = { data: new Map(), isLoading: false, error: null };
  let wanted: readonly number[] = [];
  let isStopped = false;
  const asked = new Set<number>();
  const failed = new Set<number>();
  const listeners = new Set<() => void>();

  function setState(change: Partial<ReachState>) {
    state = { ...state, ...change };
    for (const listener of [...listeners]) listener();
  }

  async function load() {
    const next = () => wanted.filter((id) => !asked.has(id) && !failed.has(id)).slice(0, BATCH);
    let batch = next();
    if (batch.length === 0 || state.isLoading) return;
    setState({ isLoading: true, error: null });
    for (; batch.length > 0 && !isStopped; batch = next()) {
      try {
        const figures = await ask(batch);
        for (const id of batch) asked.add(id);
        const answered = figures.map((each) => [each.post_id, each] as const);
        setState({ data: new Map([...state.data, ...answered]) });
      } catch (error) {
        for (const id of batch) failed.add(id);
        setState({ error: error as Error });
      }
    }
    setState({ isLoading: false });
  }

  return {
    getState: () => state,
    listen(listener: () => void) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    want(postIds: readonly number[]) {
      wanted = postIds;
      isStopped = false;
      void load();
    },
    /** Asks once more for what failed. By itself a longer list would ask for all that with each page. */
    retry() {
      failed.clear();
      void load();
    },
    stop() {
      isStopped = true;
    },
  };
}
