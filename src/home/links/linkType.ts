export type LinkType = 'vk' | 'telegram' | 'unknown';

const VK_POST = /wall-?\d+_\d+/i;
const TELEGRAM_POST = /(?:t|telegram)\.me\/(?:[a-z]\w{3,}|c\/\d+)\/\d+/i;

export const isValidVkLink = (text: string) => VK_POST.test(text);
export const isTelegramLink = (text: string) => TELEGRAM_POST.test(text);

/** What the text of a slot leads to; a text with both kinds of links counts for its post of VK. */
export function detectLinkType(text: string): LinkType {
  if (isValidVkLink(text)) return 'vk';
  return isTelegramLink(text) ? 'telegram' : 'unknown';
}

/** The link alone: other apps like to copy words along with it. */
export function linkIn(text: string): string {
  const words = text.trim().split(/\s+/);
  return words.find(isValidVkLink) ?? words.find(isTelegramLink) ?? text.trim();
}
