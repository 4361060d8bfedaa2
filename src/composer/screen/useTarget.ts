import { useStore } from 'zustand';
import type { Composer } from '../draft/createComposer';
import { findTarget } from '../draft/createOpenDraft';
import { useComposerEnv } from './useComposerEnv';

/** The community that the post is written for. */
export function useTarget({ store }: Composer) {
  const { groups, groupId: activeGroupId } = useComposerEnv();
  const pinned = useStore(store, ({ targetGroup }) => targetGroup);
  const target = findTarget(pinned, { groups, activeGroupId });
  // If the chosen community is no longer connected, another one must be chosen, even if only one is left.
  return { target, canChoose: groups.length > (target ? 1 : 0) };
}
