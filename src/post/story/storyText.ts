import { VK_DOMAIN } from '@/core/vkHosts';
import { STORY_LINK_TEXTS } from '@/records/posts/storyTexts';
import { HASHTAG } from '@/text/hashtag';
import { getVisibleText } from '@/text/parseContentText';
import { hideVariables } from '@/text/tools/hideVariables';
import { splitSentences } from '@/text/tools/sentenceBreaks';
import { cutText } from '@/ui/format/cutText';

/** The length limit of a default title. */
export const STORY_TITLE_DEFAULT_LIMIT = 80;

const ADDRESS = new RegExp(
  `https?://\\S*|(?<![a-z0-9_])${VK_DOMAIN.replace('.', '\\.')}/\\S*`,
  'gi',
);
const TAG = new RegExp(`(^|\\s)${HASHTAG}`, 'gu');
/** A line ends a sentence, whatever follows. */
const LINE_END = /(?<=[.!?…][")»]?)\s*\n/;
/** "!!!" alone is no sentence. */
const SAYS_SOMETHING = /[\p{L}\p{N}\p{Extended_Pictographic}]/u;

/** The default title: the first sentence of the post, without links and hashtags. */
export function defaultStoryTitle(
  text: string | null | undefined,
  limit = STORY_TITLE_DEFAULT_LIMIT,
): string {
  const { hide, restore } = hideVariables();
  const words = hide(getVisibleText(text ?? ''))
    .replace(ADDRESS, ' ')
    .replace(TAG, ' ')
    .trim();
  const sentences = words.split(LINE_END).flatMap((line) => splitSentences(line, true));
  const first = sentences.find((each) => SAYS_SOMETHING.test(each)) ?? '';
  const sentence = restore(first.replace(/\s+/g, ' '));
  if (sentence.length <= limit) return sentence;
  const start = cutText(sentence, limit - 1);
  const lastSpace = start.lastIndexOf(' ');
  const whole = lastSpace > 0 ? start.slice(0, lastSpace) : start;
  // A variable that was cut goes too.
  return `${whole.replace(/\{[^{}]*$/, '').replace(/[\s,:;—-]+$/, '')}…`;
}

export const linkTextLabel = (key: string | null | undefined): string =>
  STORY_LINK_TEXTS.find((text) => text.key === key)?.label ?? key ?? '';

const SUMMARY_TITLE_MAX = 24;

type Summary = {
  photos: readonly { url: string }[];
  photoUrl: string | null;
  title: string;
  linkText: string | null;
};

/** One line about a story: "Фото 2 · «Скидки недели» · Читать". */
export function buildStorySummary({ photos, photoUrl, title, linkText }: Summary): string {
  const photo = Math.max(
    photos.findIndex(({ url }) => url === photoUrl),
    0,
  );
  const short =
    title.length > SUMMARY_TITLE_MAX
      ? `${cutText(title, SUMMARY_TITLE_MAX - 1).trimEnd()}…`
      : title;
  return [`Фото ${photo + 1}`, short && `«${short}»`, linkTextLabel(linkText)]
    .filter(Boolean)
    .join(' · ');
}

const ADDRESS_MAX = 2048;

/** What is wrong with the address of a story's button; null if it is valid. */
export function validateLinkUrl(typed: string): string | null {
  const address = typed.trim();
  if (!address) return 'Введите адрес';
  if (!/^https?:\/\//i.test(address)) return 'Адрес должен начинаться с http:// или https://';
  if (address.length > ADDRESS_MAX) return 'Слишком длинный адрес';
  return /^\w+:\/\/[^\s/?#]+\S*$/.test(address) ? null : 'Проверьте адрес: в нём ошибка';
}
