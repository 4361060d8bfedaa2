import { useEffect, useEffectEvent } from 'react';
import { registerPushToken, requestNotificationPermissions } from '@/core/push/registration';
import { fireCloseOverlays, fireOpenOverlay, fireSettingsTab } from '@/navigation/buses';
import type { PushRoute } from '@/navigation/PushRoute';
import { onNativePushRoute } from '@/navigation/pushTaps';
import type { TabKey } from '@/navigation/routes';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { applyAppPushRoute } from './applyAppPushRoute';

type Props = { getActiveTab: () => TabKey };

/** Lets notices in, and follows the taps on them. */
export function PushHandler({ getActiveTab }: Props) {
  const { goToTab, leaveOverlays } = useNavigationActions();

  const open = useEffectEvent((route: PushRoute) =>
    leaveOverlays(() =>
      applyAppPushRoute(route, {
        activeTab: getActiveTab(),
        goToTab,
        fireCloseOverlays,
        fireSettingsTab,
        fireOpenOverlay,
      }),
    ),
  );
  useEffect(() => onNativePushRoute((route) => open(route)), []);

  useEffect(() => {
    // Without an answer to the system's question there is nothing to register.
    void requestNotificationPermissions().then(() => registerPushToken());
  }, []);

  return null;
}
