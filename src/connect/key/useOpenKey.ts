import { findCommunity } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';
import { fireSettingsTab } from '@/navigation/navigationEvents';
import { useNavigationActions, useTabNavigation } from '@/navigation/TabNavigationContext';
import { goOnAfterKey } from './useReturnAfterKey';

/**
 * Returns a function that opens a community's key in the settings. Once another key is saved there, the user returns to
 * where he was, and `goOn` is called.
 */
export function useOpenKey() {
  const { data: settings } = useSettings({ snapshot: true });
  const { closeOverlay, goToTab, openOverlay } = useNavigationActions();
  const { activeTabKey, activeOverlay, overlayPayload } = useTabNavigation();
  return (groupId: string, goOn?: () => void) => {
    closeOverlay();
    fireSettingsTab('settings', { focus: 'community_token', group_id: groupId });
    goToTab('settings');
    const key = findCommunity(settings?.groups, groupId)?.community_token;
    goOnAfterKey(groupId, key, () => {
      goToTab(activeTabKey);
      if (activeOverlay) openOverlay(activeOverlay, overlayPayload);
      goOn?.();
    });
  };
}
