import { useEffect, useEffectEvent } from 'react';
import { findCommunity } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';
import { useTabNavigation } from '@/navigation/TabNavigationContext';

/** What the user was about to do when the community's key was missing, or was this one, which VK has refused. */
type Interrupted = { groupId: string; key: string | undefined; goOn: () => void };

let interrupted: Interrupted | undefined;

/** `goOn` is called once another key than `key` has been saved for the community, unless the user has left the settings by then. */
export function goOnAfterKey(groupId: string, key: string | undefined, goOn: () => void) {
  interrupted = { groupId, key, goOn };
}

export function useReturnAfterKey() {
  const isInFront = useTabNavigation().activeTabKey === 'settings';
  const { data: settings } = useSettings({ snapshot: true });
  const goOn = useEffectEvent(() => {
    if (!interrupted) return;
    const key = findCommunity(settings?.groups, interrupted.groupId)?.community_token;
    if (!key || key === interrupted.key) return;
    const { goOn } = interrupted;
    interrupted = undefined;
    goOn();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs after each save.
  useEffect(() => goOn(), [settings]);
  useEffect(() => {
    if (!isInFront) return;
    return () => {
      interrupted = undefined;
    };
  }, [isInFront]);
}
