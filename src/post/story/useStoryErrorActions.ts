import { fireSettingsTab } from '@/navigation/navigationEvents';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { HELP_BEACONS } from '@/ui/help/helpBeacons';

/** Buttons for the error that VK's permission for stories is missing. The open editor stays open. */
export function useStoryErrorActions() {
  const { openHelp, goToTab, leaveOverlays } = useNavigationActions();
  return {
    onOpenHelp: () => openHelp(HELP_BEACONS.vk_token),
    onOpenSettings: () =>
      leaveOverlays(() => {
        fireSettingsTab('settings', { focus: 'vk_token' });
        goToTab('settings');
      }),
  };
}
