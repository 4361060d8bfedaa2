import { useStableCallbacks } from '../useStableCallbacks';
import { useActiveGroup } from './activeGroup';
import { findCommunity } from './communityIds';

/** Returns a function that adds a community's name to a message, if another one is on screen by then. */
export function useNameIfElsewhere() {
  const { activeGroupId, groups } = useActiveGroup();
  const { nameIfElsewhere } = useStableCallbacks({
    nameIfElsewhere(message: string, groupId: string): string {
      const group = findCommunity(groups, groupId);
      return !group || group.group_id === activeGroupId
        ? message
        : `${message}: ${group.display_name}`;
    },
  });
  return nameIfElsewhere;
}
