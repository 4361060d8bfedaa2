import { setSharedGaragePushIntent } from '@/garage/data/team/sharedGaragePushIntent';
import {
  type fireCloseOverlays,
  type fireOpenOverlay,
  type fireSettingsTab,
  fireShowPushedPost,
  forgetPushedPost,
} from '@/navigation/navigationEvents';
import type { PushRoute } from '@/navigation/PushRoute';
import type { TabKey } from '@/navigation/routes';

type Context = {
  activeTab: TabKey;
  goToTab: (key: TabKey) => void;
  fireCloseOverlays: typeof fireCloseOverlays;
  fireSettingsTab: typeof fireSettingsTab;
  fireOpenOverlay: typeof fireOpenOverlay;
};

/** Opens the screen that a push notification is about. */
export function applyAppPushRoute(
  { tab, settingsTab, overlay, payload, sharedGarage, isOwnPost }: PushRoute,
  app: Context,
): void {
  setSharedGaragePushIntent(sharedGarage);
  forgetPushedPost();
  if (sharedGarage) {
    // A garage that is already shown follows the intent by itself, and asks before it closes an editor.
    if (app.activeTab !== 'garage') app.goToTab('garage');
    return;
  }
  if (!overlay) app.fireCloseOverlays();
  if (tab) app.goToTab(tab);
  if (isOwnPost) fireShowPushedPost();
  if (settingsTab) app.fireSettingsTab(settingsTab);
  if (overlay) app.fireOpenOverlay(overlay, payload);
}
