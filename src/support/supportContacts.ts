import { buildSettings } from '@/platform/build/buildSettings';

export const SUPPORT_EMAIL = buildSettings.supportEmail;
const SUPPORT_TG_USERNAME = buildSettings.supportTelegram;
export const SUPPORT_TG = SUPPORT_TG_USERNAME && `@${SUPPORT_TG_USERNAME}`;
export const SUPPORT_TG_APP_URL = `tg://resolve?domain=${SUPPORT_TG_USERNAME}`;
export const SUPPORT_TG_WEB_URL = `https://t.me/${SUPPORT_TG_USERNAME}`;

export function supportMailtoUrl(subject?: string): string {
  return `mailto:${SUPPORT_EMAIL}${subject ? `?subject=${encodeURIComponent(subject)}` : ''}`;
}
