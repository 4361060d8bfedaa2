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

// Neither Russian letters nor brackets and commas belong to a link; one pasted right behind another begins anew.
const NOT_OF_LINKS = /[^\w:/.?&=%#~+@-]+|(?=https?:\/\/)/i;

/** The links to posts that a text holds, each post once: other apps like to copy words along with them. */
export function linksIn(text: string): string[] {
  const links = new Map<string | undefined, string>();
  for (const word of text.split(NOT_OF_LINKS)) {
    const link = word.replace(/^:|[.:?]+$/g, '');
    const post = postOf(link);
    if (post && !links.has(post)) links.set(post, link);
  }
  return [...links.values()];
}

/** The same for all links to one post. */
export const postOf = (text: string): string | undefined =>
  (VK_POST.exec(text) ?? TELEGRAM_POST.exec(text))?.[0]
    .toLowerCase()
    .replace('telegram.me', 't.me');

/** A message full of links, each meant to go its own way. One post's two addresses, in VK and in Telegram, are no list. */
export function listIn(text: string): string[] {
  const links = linksIn(text);
  const inVk = links.filter(isValidVkLink).length;
  return inVk > 1 || links.length - inVk > 1 ? links : [];
}

/** The link alone, of the kind that the text counts for. */
export function linkIn(text: string): string {
  const links = linksIn(text);
  return links.find(isValidVkLink) ?? links[0] ?? text.trim();
}
