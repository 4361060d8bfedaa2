import { fireSettingsTab, type SettingsTabKey, type SettingsTabPayload } from './navigationEvents';
import { useNavigationActions } from './TabNavigationContext';

/** Opens a page of the tab "Ещё", also from an overlay, which first asks about unsaved changes. */
export function useShowSettings() {
  const { goToTab, leaveOverlays } = useNavigationActions();
  return (tab: SettingsTabKey, payload?: SettingsTabPayload) =>
    leaveOverlays(() => {
      fireSettingsTab(tab, payload);
      goToTab('settings');
    });
}
