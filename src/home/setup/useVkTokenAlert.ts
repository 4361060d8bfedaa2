import { useEffect, useState } from 'react';
import { useSettings } from '@/core/settings/settings';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { buildVkTokenAlert, shouldShowVkTokenAlert } from './vkTokenAlert';

const DISMISSED = '@vk_token_alert_dismissed';

/** The alert about the VK login, until the user has put it away or the login works again. */
export function useVkTokenAlert() {
  const { data: settings } = useSettings({ snapshot: true });
  /** Undefined until it has been read from the device. */
  const [dismissed, setDismissed] = useState<string | null>();
  useEffect(() => {
    getDeviceItem(DISMISSED)
      .catch(() => null)
      .then((key) => setDismissed((chosen) => chosen ?? key));
  }, []);

  const alert = buildVkTokenAlert(settings);
  const isShown = dismissed !== undefined && shouldShowVkTokenAlert(alert, dismissed);
  return {
    alert: isShown ? alert : null,
    dismiss() {
      if (!alert) return;
      setDismissed(alert.key);
      setDeviceItem(DISMISSED, alert.key).catch((error: Error) =>
        console.warn('VK token alert dismiss not saved', error.message),
      );
    },
  };
}
