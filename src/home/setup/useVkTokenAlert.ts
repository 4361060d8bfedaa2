import { useEffect, useState } from 'react';
import {
  BLOCKED_TEXT,
  BUTTON_LOGIN,
  BUTTON_OPEN_VK,
  INVALID_BANNER_TEXT,
  RELOGIN_BANNER_TEXT,
} from '@/connect/login/vkLoginTexts';
import { logFailure } from '@/core/errors/localLog';
import { useSettings } from '@/core/settings/settings';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import type { Settings } from '@/records/settings/settings';

const DISMISSED = '@vk_token_alert_dismissed';

const texts = {
  relogin: {
    title: 'Вход ВКонтакте истёк',
    text: RELOGIN_BANNER_TEXT,
    action: 'login',
    button: BUTTON_LOGIN,
  },
  invalid: {
    title: 'Доступ ВКонтакте не работает',
    text: INVALID_BANNER_TEXT,
    action: 'login',
    button: BUTTON_LOGIN,
  },
  blocked: {
    title: 'Страница приостановлена ВКонтакте',
    text: BLOCKED_TEXT,
    action: 'open_vk',
    button: BUTTON_OPEN_VK,
  },
} as const;

/** The service can no longer act with the user's VK login; `key` tells one such failure from the next. */
export type VkTokenAlert = { key: string } & (typeof texts)[keyof typeof texts];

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
  return {
    alert: dismissed !== undefined && shouldShowVkTokenAlert(alert, dismissed) ? alert : null,
    dismiss() {
      if (!alert) return;
      setDismissed(alert.key);
      setDeviceItem(DISMISSED, alert.key).catch((error: Error) =>
        logFailure('VK token alert dismiss not saved', error),
      );
    },
  };
}

function buildVkTokenAlert(settings: Settings | undefined): VkTokenAlert | null {
  const key = settings?.vk_token_invalid_at;
  if (!key) return null;
  const reason = settings.vk_token_invalid_reason;
  return { key, ...texts[reason === 'blocked' || reason === 'relogin' ? reason : 'invalid'] };
}

const shouldShowVkTokenAlert = (
  alert: VkTokenAlert | null,
  dismissedKey: string | null,
): alert is VkTokenAlert => alert !== null && alert.key !== dismissedKey;
