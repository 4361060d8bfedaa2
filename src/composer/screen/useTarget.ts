import { useStore } from 'zustand';
import { type Composer, targetOf } from '../draft/createComposer';
import { useComposerEnv } from './useComposerEnv';

/** The community that the post is written for. */
export function useTarget({ store }: Composer) {
  const { groups, groupId: activeGroupId } = useComposerEnv();
  const pinned = useStore(store, ({ targetGroup }) => targetGroup);
  const target = targetOf(pinned, { groups, activeGroupId });
  // Where the chosen community has gone, even the only one left has to be chosen.
  return { target, canChoose: groups.length > (target ? 1 : 0) };
}
