export const SUPPORT_EMAIL = 'support@razude.example';
const SUPPORT_TG_USERNAME = 'razude_support';
export const SUPPORT_TG = `@${SUPPORT_TG_USERNAME}`;
export const SUPPORT_TG_APP_URL = `tg://resolve?domain=${SUPPORT_TG_USERNAME}`;
export const SUPPORT_TG_WEB_URL = `https://t.me/${SUPPORT_TG_USERNAME}`;

export function supportMailtoUrl(subject?: string): string {
  return `mailto:${SUPPORT_EMAIL}${subject ? `?subject=${encodeURIComponent(subject)}` : ''}`;
}
