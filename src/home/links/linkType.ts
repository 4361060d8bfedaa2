export type LinkType = 'vk' | 'telegram' | 'unknown';

const VK_POST = /wall-?\d+_\d+/i;
// In a group with topics, the topic's number comes before that of the message.
const TELEGRAM_POST = /(?:t|telegram)\.me\/(?:[a-z]\w{3,}|c\/\d+)(?:\/\d+){1,2}/i;

const isValidVkLink = (text: string) => VK_POST.test(text);
const isTelegramLink = (text: string) => TELEGRAM_POST.test(text);

/** The type of link in a slot's text. With links of both types the VK post counts. */
export function detectLinkType(text: string): LinkType {
  if (isValidVkLink(text)) return 'vk';
  return isTelegramLink(text) ? 'telegram' : 'unknown';
}

// What can't be part of a link, such as Russian letters, brackets and commas. A link pasted right behind
// another is one of its own.
const SEPARATORS = /[^\w:/.?&=%#~+@-]+|(?=https?:\/\/)/i;

/** Extracts the links to posts, each post once. Texts copied from other apps often contain words too. */
function extractLinks(text: string): string[] {
  const links = new Map<string | undefined, string>();
  for (const word of text.split(SEPARATORS)) {
    const link = word.replace(/^:|[.:?]+$/g, '');
    const post = getLinkKey(link);
    if (post && !links.has(post)) links.set(post, link);
  }
  return [...links.values()];
}

/** A key that is the same for all links to one post. */
export const getLinkKey = (text: string): string | undefined =>
  (VK_POST.exec(text) ?? TELEGRAM_POST.exec(text))?.[0]
    .toLowerCase()
    .replace('telegram.me', 't.me');

/**
 * The links of a text that lists several posts, otherwise none. A VK link beside a Telegram link counts
 * as the same post, not as a list.
 */
export function extractLinkList(text: string): string[] {
  const links = extractLinks(text);
  const inVk = links.filter(isValidVkLink).length;
  return inVk > 1 || links.length - inVk > 1 ? links : [];
}

/** Extracts the one link that is sent, of the type that `detectLinkType` gives. */
export function extractLink(text: string): string {
  const links = extractLinks(text);
  return links.find(isValidVkLink) ?? links[0] ?? text.trim();
}
