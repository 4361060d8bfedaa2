import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { useShowSettings } from '@/navigation/useShowSettings';
import { HELP_BEACONS } from '@/ui/help/helpBeacons';

/** Buttons for the error that VK's permission for stories is missing. The open editor stays open. */
export function useStoryErrorActions() {
  const { openHelp } = useNavigationActions();
  const showSettings = useShowSettings();
  return {
    onOpenHelp: () => openHelp(HELP_BEACONS.vk_token),
    onOpenSettings: () => showSettings('settings', { focus: 'vk_token' }),
  };
}
