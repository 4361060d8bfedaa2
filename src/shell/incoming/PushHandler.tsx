import type { Query } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { refetchNewest } from '@/core/cache/listFreshness';
import { getSessionCache } from '@/core/cache/sessionCache';
import { registerPushToken, requestNotificationPermissions } from '@/core/push/registration';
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
