import { VK_HOSTS } from '@/core/vkHosts';

const hosts = VK_HOSTS.map((host) => host.replaceAll('.', '\\.')).join('|');
const VK_LINK = new RegExp(`^(?:https?://)?(?:${hosts})/+`, 'i');

/** The one name of a community behind a number, a screen name or a link; communities are compared by it. */
export function normalizeGroupId(text: string): string {
  const typed = text.trim().replace(/^@+/, '');
  const name = VK_LINK.test(typed)
    ? typed.replace(VK_LINK, '').replace(/[/?#].*$/s, '')
    : typed.replace(/[?#].*$/s, '').replace(/^\/+|\/+$/g, '');
  return /^(?:club|public|event)(\d+)$/i.exec(name)?.[1] ?? name;
}
