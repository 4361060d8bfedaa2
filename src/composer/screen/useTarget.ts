import { useStore } from 'zustand';
import { type Composer, targetOf } from '../draft/createComposer';
import { useComposerEnv } from './useComposerEnv';

/** The community that the post is written for. */
export function useTarget({ store }: Composer) {
  const { groups, groupId: activeGroupId } = useComposerEnv();
  const pinned = useStore(store, ({ targetGroup }) => targetGroup);
  return { target: targetOf(pinned, { groups, activeGroupId }), canChoose: groups.length > 1 };
}
