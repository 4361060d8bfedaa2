import { useEffect, useEffectEvent } from 'react';
import { registerPushToken, requestNotificationPermissions } from '@/core/push/registration';
import { setSharedGaragePushIntent } from '@/garage/data/shared/sharedGaragePushIntent';
import { fireSettingsTab } from '@/navigation/buses';
import type { PushRoute } from '@/navigation/PushRoute';
import { onNativePushRoute } from '@/navigation/pushTaps';
import type { TabKey } from '@/navigation/routes';
import { useNavigationActions } from '@/navigation/TabNavigationContext';

type Props = { getActiveTab: () => TabKey };

/** Lets notices in, and follows the taps on them. */
export function PushHandler({ getActiveTab }: Props) {
  const { goToTab, openOverlay, leaveOverlays } = useNavigationActions();

  /** Opens the place that a notice is about. */
  const open = useEffectEvent(({ tab, settingsTab, overlay, payload, sharedGarage }: PushRoute) =>
    leaveOverlays(() => {
      setSharedGaragePushIntent(sharedGarage);
      if (sharedGarage) {
        // Shown already, the garage follows the intent by itself and asks before it closes an editor.
        if (getActiveTab() !== 'garage') goToTab('garage');
        return;
      }
      if (tab) goToTab(tab);
      if (settingsTab) fireSettingsTab(settingsTab);
      if (overlay) openOverlay(overlay, payload);
    }),
  );
  useEffect(() => onNativePushRoute((route) => open(route)), []);

  useEffect(() => {
    // Without an answer to the system's question there is nothing to register.
    void requestNotificationPermissions().then(() => registerPushToken());
  }, []);

  return null;
}
