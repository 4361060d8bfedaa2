import { useEffect, useEffectEvent } from 'react';
import { hasCommunityToken } from '@/core/api/vkProxy';
import { useSettings } from '@/core/settings/settings';
import { useTabNavigation } from '@/navigation/TabNavigationContext';

/** What the user was about to do when the community's key was missing. */
type Interrupted = { groupId: string; goOn: () => void };

let interrupted: Interrupted | undefined;

/** `goOn` is called once the community's key has been saved, unless the user has left the settings by then. */
export function goOnAfterKey(groupId: string, goOn: () => void) {
  interrupted = { groupId, goOn };
}

export function useReturnAfterKey() {
  const isInFront = useTabNavigation().activeTabKey === 'settings';
  const { data: settings } = useSettings({ snapshot: true });
  const goOn = useEffectEvent(() => {
    if (!interrupted || !hasCommunityToken(settings, interrupted.groupId)) return;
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
