import {
  BLOCKED_TEXT,
  BUTTON_LOGIN,
  BUTTON_OPEN_VK,
  INVALID_BANNER_TEXT,
  RELOGIN_BANNER_TEXT,
} from '@/connect/login/vkLoginTexts';
import type { Settings } from '@/records/settings/settings';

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

export function buildVkTokenAlert(settings: Settings | undefined): VkTokenAlert | null {
  const key = settings?.vk_token_invalid_at;
  if (!key) return null;
  const reason = settings.vk_token_invalid_reason;
  return { key, ...texts[reason === 'blocked' || reason === 'relogin' ? reason : 'invalid'] };
}

export const shouldShowVkTokenAlert = (
  alert: VkTokenAlert | null,
  dismissedKey: string | null,
): alert is VkTokenAlert => alert !== null && alert.key !== dismissedKey;
