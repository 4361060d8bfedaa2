import { blankEmoji } from '@/text/links/blankEmoji';

const TOP_LEVEL =
  'ru|su|com|net|org|info|biz|online|site|store|shop|club|pro|me|io|tv|cc|life|market';

// "|" ends an address in a link of VK: [https://example.com|Наш клуб].
const LINK = /https?:\/\/[^\s)\]|]+/gi;
/** A domain without a scheme, but not that of an e-mail address or the inside of a longer address. */
const BARE_DOMAIN = new RegExp(
  `(?<![\\w@.:/])(?:[a-z0-9][a-z0-9-]*\\.)+(?:${TOP_LEVEL})(?!\\w)(?:/[^\\s"'»”’)\\]}>|]*)?`,
  'gi',
);
const TRAILING_PUNCTUATION = /[.,;:!?"'»”’)\]}>]+$/;

const withoutPunctuation = (address: string) => address.replace(TRAILING_PUNCTUATION, '');

/** The addresses that an ad leads to, by its text: links first, then bare domains. */
export function extractTargetUrls(text: string): string[] {
  const words = blankEmoji(text);
  const links = words.match(LINK) ?? [];
  const domains = words.replace(LINK, ' ').match(BARE_DOMAIN) ?? [];
  const found = [...links.map(withoutPunctuation), ...domains.map(normalizeTargetUrl)];
  return [...new Set(found)].filter(Boolean);
}

/** An address as the registry takes it, with its scheme; empty if nothing but punctuation was typed. */
export function normalizeTargetUrl(typed: string): string {
  const address = withoutPunctuation(typed.trim());
  return !address || /^https?:\/\//i.test(address) ? address : `https://${address}`;
}

type Urls = readonly string[] | null | undefined;

/** The address that is still being typed. It stands last in the list, behind a blank. */
export const findTypedUrl = (urls: Urls) =>
  urls?.at(-1)?.startsWith(' ') ? urls.at(-1)?.trimStart() : undefined;

/** The list as the record holds it, with the typed address as a finished one. */
export const finishTargetUrls = (urls: Urls) =>
  urls?.map((url) => (url.startsWith(' ') ? normalizeTargetUrl(url) : url)) ?? null;
