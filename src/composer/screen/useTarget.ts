import { useStore } from 'zustand';
import { useActiveGroup } from '@/core/activeGroup';
import { type Composer, targetOf } from '../draft/createComposer';

/** The community that the post is written for. */
export function useTarget({ store }: Composer) {
  const account = useActiveGroup();
  const pinned = useStore(store, ({ targetGroup }) => targetGroup);
  return { target: targetOf(pinned, account), groups: account.groups };
}
