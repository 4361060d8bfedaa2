import { useEffect, useEffectEvent } from 'react';
import { getSessionCache } from '@/core/cache/sessionCache';
import { registerPushToken, requestNotificationPermissions } from '@/core/push/registration';
import { refetchNewPosts } from '@/garage/data/garageList';
import { VK_SUGGESTED_KEY } from '@/garage/data/vkQueue/vkQueue';
import { fireCloseOverlays, fireOpenOverlay, fireSettingsTab } from '@/navigation/navigationEvents';
import type { PushRoute } from '@/navigation/PushRoute';
import { onNativePushRoute } from '@/navigation/pushTaps';
import type { TabKey } from '@/navigation/routes';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { applyAppPushRoute } from './applyAppPushRoute';

type Props = { getActiveTab: () => TabKey };

/** Registers for push notifications, and opens the screen that a tapped one is about. */
export function PushHandler({ getActiveTab }: Props) {
  const { goToTab, leaveOverlays } = useNavigationActions();

  const open = useEffectEvent((route: PushRoute) => {
    // The post of a team is loaded by itself, once its garage has checked the user's access.
    if (route.tab === 'garage' && !route.sharedGarage) refetchPushedPost();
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

/** The garage may have been loaded a moment before the event that the push is about. */
function refetchPushedPost() {
  const { queryClient } = getSessionCache();
  refetchNewPosts(queryClient);
  void queryClient.invalidateQueries({ queryKey: VK_SUGGESTED_KEY });
}
