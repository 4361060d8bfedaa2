import { VK_ALT_DOMAIN, VK_DOMAIN } from '@/core/vkHosts';
import type { PostAttachment } from '@/records/posts/postFields';
import { serviceNow } from '@/records/serviceClock';
import { blankEmoji } from '@/text/links/blankEmoji';
import { pluralize } from '@/ui/format/formatNumber';
import { toPercent } from './numbers';

type PenaltyDetail = {
  key: string;
  detected: boolean;
  /** What was found, for the user; empty if nothing was. */
  evidence: string;
};

type Format = {
  /** A key of the coefficients' `format_multipliers`. */
  formatKey: string;
  /** Videos have best hours of their own. */
  isVideoFormat: boolean;
};

export type PostAnalysis = Format & {
  /** Keys of the coefficients' `penalties` and `bonuses`. */
  detectedPenalties: string[];
  detectedBonuses: string[];
  /** Of each check; empty for a blank text. */
  penaltyDetails: PenaltyDetail[];
  /** Local, 0 to 23. */
  publishHour: number;
};

/** Finds what makes VK show a post to more or to fewer people. */
export function analyzePost(
  text: string,
  attachments: readonly PostAttachment[],
  sourceUrl: string | null,
  timeStr: string,
  timerEnabled: boolean,
): PostAnalysis {
  const { penalties, details } = analyzeText(text);
  return {
    detectedPenalties: penalties,
    detectedBonuses: detectBonuses(attachments, text),
    penaltyDetails: details,
    ...detectFormat(attachments, sourceUrl),
    publishHour: extractHour(timeStr, timerEnabled),
  };
}

/** Each returns its evidence, or an empty text. */
const penaltyChecks: Record<string, (text: string) => string> = {
  external_links(text) {
    const count = blankEmoji(text).match(LINK)?.filter(isExternal).length ?? 0;
    const found = pluralize(count, 'внешн. ссылка', 'внешн. ссылки', 'внешн. ссылок');
    return count > 0 ? `Найдено: ${found}` : '';
  },
  stop_words(text) {
    const lowerCase = text.toLowerCase();
    const found = STOP_WORDS.filter((word) => hasWord(lowerCase, word));
    return found.length > 0 ? `Стоп-слова: ${found.slice(0, 3).join(', ')}` : '';
  },
  hashtag_spam(text) {
    const count = countMatches(text, /#[\wа-яё]+/gi);
    const found = pluralize(count, 'хештег', 'хештега', 'хештегов');
    return count > MAX_HASHTAGS ? `${found} (макс. ${MAX_HASHTAGS})` : '';
  },
  caps_emoji_spam(text) {
    const letters = countMatches(text, /[a-zа-яё]/gi);
    const capitals = letters > 20 ? countMatches(text, /[A-ZА-ЯЁ]/g) / letters : 0;
    const emoji = countMatches(text, EMOJI);
    const found = [
      capitals > 0.3 && `КАПС: ${toPercent(capitals)}%`,
      emoji > 3 && emoji * 15 > text.length && `Эмодзи: ${emoji} шт.`,
    ];
    return found.filter(Boolean).join(', ');
  },
  wall_of_text(text) {
    const isWall = text.length > 300 && countMatches(text, /\n/g) < Math.floor(text.length / 300);
    return isWall ? 'Нет абзацев в длинном тексте' : '';
  },
};

export function analyzeText(text: string): { penalties: string[]; details: PenaltyDetail[] } {
  if (!text.trim()) return { penalties: [], details: [] };
  const details = Object.entries(penaltyChecks).map(([key, check]) => {
    const evidence = check(text);
    return { key, detected: evidence !== '', evidence };
  });
  return { penalties: details.filter(({ detected }) => detected).map(({ key }) => key), details };
}

const countMatches = (text: string, pattern: RegExp) => text.match(pattern)?.length ?? 0;

// In VK's markup "|" ends the address of a link with a title: [https://vk.com|ВКонтакте].
const LINK = /https?:\/\/[^\s<>"')\]|]+/gi;
/** VK's own, with their subdomains; the last one shortens links. */
const VK_DOMAINS = [VK_DOMAIN, VK_ALT_DOMAIN, 'vk.cc'];

function isExternal(link: string): boolean {
  const [host = ''] = link
    .toLowerCase()
    .replace(/^https?:\/\//, '')
    .split(/[/:]/, 1);
  return !VK_DOMAINS.some((domain) => host === domain || host.endsWith(`.${domain}`));
}

const MAX_HASHTAGS = 3;

const EMOJI =
  /[\u2600-\u27BF\u{1F1E0}-\u{1F1FF}\u{1F300}-\u{1F3FF}\u{1F400}-\u{1F64F}\u{1F680}-\u{1F6FF}\u{1F900}-\u{1FAFF}]/gu;

const STOP_WORDS = [
  'купить',
  'скидка',
  'акция',
  'цена',
  'заказать',
  'доставка',
  'распродажа',
  'промокод',
  'оплата',
  'прайс',
  'тариф',
  'подписка',
  'бесплатно',
  'дешево',
  'дёшево',
  'выгодно',
  'предложение',
  'рассрочка',
  'кредит',
  'оптом',
  'каталог',
  'магазин',
  'интернет-магазин',
  'заработок',
  'вакансия',
];

/** Looks for a whole word. `\b` can't: for it only Latin letters make a word. */
function hasWord(text: string, word: string): boolean {
  for (let at = text.indexOf(word); at >= 0; at = text.indexOf(word, at + 1)) {
    const end = at + word.length;
    // Two units, because some letters take both.
    const before = text.slice(Math.max(0, at - 2), at);
    const after = text.slice(end, end + 2);
    if (!/[\p{L}\d_]$/u.test(before) && !/^[\p{L}\d_]/u.test(after)) return true;
  }
  return false;
}

export function detectFormat(
  attachments: readonly PostAttachment[],
  sourceUrl: string | null,
): Format {
  if (sourceUrl) return { formatKey: 'repost', isVideoFormat: false };
  const count = (type: PostAttachment['type']) =>
    attachments.filter((attachment) => attachment.type === type).length;
  if (count('video') > 0) {
    const isClip = attachments.some(
      // The service may send null.
      ({ type, duration }) => type === 'video' && typeof duration === 'number' && duration < 60,
    );
    return { formatKey: isClip ? 'clip' : 'video', isVideoFormat: true };
  }
  let formatKey = 'text';
  if (count('poll') > 0) formatKey = 'poll';
  else if (count('photo') > 0) formatKey = count('photo') > 1 ? 'carousel' : 'photo';
  return { formatKey, isVideoFormat: false };
}

/** Each begins a word, as in "напишите"; "а вы" is a whole one, for "а выставка" asks nothing. */
const CALL =
  /(?<![\p{L}\d_])(?:а вы(?![\p{L}\d_])|напиши|расскажи|как думаете|что думаете|согласны|(?:про)?голосуй|поделитесь|ваше мнение|как считаете)/u;

export function detectBonuses(attachments: readonly PostAttachment[], text: string): string[] {
  // "Типограф" puts a no-break space into "а вы".
  const lowerCase = text.toLowerCase().replace(/\s/g, ' ');
  const asks = text.trimEnd().endsWith('?') || CALL.test(lowerCase);
  return [
    ...(attachments.some(({ type }) => type === 'poll') ? ['poll_attached'] : []),
    ...(asks ? ['cta_question'] : []),
  ];
}

/** The hour of the timer, such as 8 for "08:30"; without one the current hour. */
export function extractHour(timeStr: string, timerEnabled: boolean): number {
  const hour = timerEnabled ? Number.parseInt(timeStr, 10) : Number.NaN;
  return hour >= 0 && hour <= 23 ? hour : new Date(serviceNow()).getHours();
}
