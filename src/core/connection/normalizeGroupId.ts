import { VK_DOMAIN } from '@/core/vkHosts';

const host = `(?:m\\.)?${VK_DOMAIN.replace('.', '\\.')}/`;
const withScheme = new RegExp(`^https?://${host}`, 'i');
const withoutScheme = new RegExp(`^${host}`, 'i');

/** The one name of a community behind a number, a screen name or a link; communities are compared by it. */
export function normalizeGroupId(text: string): string {
  const name = text
    .trim()
    .replace(/^@+/, '')
    .replace(withScheme, '')
    .replace(withoutScheme, '')
    .replace(/[?#].*$/s, '')
    .replace(/^\/+|\/+$/g, '');
  return /^(?:club|public|event)(\d+)$/i.exec(name)?.[1] ?? name;
}
