import type { Query } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { refetchNewest } from '@/core/cache/listFreshness';
import { getSessionCache } from '@/core/cache/sessionCache';
import { registerPushToken, requestNotificationPermissions } from '@/core/push/registration';
import { setSharedGaragePushIntent } from '@/garage/data/team/sharedGaragePushIntent';
import {
  fireCloseOverlays,
  fireOpenOverlay,
  fireSettingsTab,
  fireShowPushedPost,
  forgetPushedPost,
} from '@/navigation/navigationEvents';
import type { PushRoute } from '@/navigation/PushRoute';
import { onNativePushRoute } from '@/navigation/pushTaps';
import type { TabKey } from '@/navigation/routes';
import { useNavigationActions } from '@/navigation/TabNavigationContext';

type Props = { getActiveTab: () => TabKey };

/** Registers for push notifications, and opens the screen that a tapped one is about. */
export function PushHandler({ getActiveTab }: Props) {
  const { goToTab, leaveOverlays } = useNavigationActions();

  const open = useEffectEvent((route: PushRoute) => {
    refetchPushed(route);
    leaveOverlays(() =>
      applyAppPushRoute(route, {
        activeTab: getActiveTab(),
        goToTab,
        fireCloseOverlays,
        fireSettingsTab,
        fireOpenOverlay,
      }),
    );
  });
  useEffect(() => onNativePushRoute((route) => open(route)), []);

  useEffect(() => {
    // The push token can only be registered once the system's permission dialog is answered.
    void requestNotificationPermissions().then(() => registerPushToken());
  }, []);

  return null;
}

/** It may have been loaded a moment before the event that the push is about. */
function refetchPushed({ about }: PushRoute) {
  const { queryClient } = getSessionCache();
  const isPushed = ({ queryKey }: Query) => about.includes(String(queryKey[0]));
  for (const { queryKey } of queryClient.getQueryCache().findAll({ predicate: isPushed })) {
    void refetchNewest(queryClient, queryKey);
  }
}

type Context = {
  activeTab: TabKey;
  goToTab: (key: TabKey) => void;
  fireCloseOverlays: typeof fireCloseOverlays;
  fireSettingsTab: typeof fireSettingsTab;
  fireOpenOverlay: typeof fireOpenOverlay;
};

/** Opens the screen that a push notification is about. */
function applyAppPushRoute(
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
