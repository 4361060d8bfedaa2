import { fireSettingsTab } from '@/navigation/navigationEvents';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { HELP_BEACONS } from '@/ui/help/helpBeacons';

/** Where somebody without the right to publish stories is helped; what he is writing stays open. */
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
