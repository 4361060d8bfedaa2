import { quoteName } from '@/core/community/communityNames';
import { cutText } from '@/ui/format/cutText';
import { formatDate } from '@/ui/format/formatDate';
import { getVisibleText } from './parseContentText';

const LETTERS = 40;

/** The first words of a post in quotation marks, to name it in a message; empty for a post without text. */
export function quoteText(postText: string | null | undefined): string {
  const [line = ''] = getVisibleText(postText ?? '', LETTERS * 2)
    .trim()
    .split('\n');
  if (line === '') return '';
  if (line.length <= LETTERS) return quoteName(line);
  // Drops a cut word at the end, and short words, such as prepositions, before it.
  const words = cutText(line, LETTERS).replace(/(\s+\S{1,2})*\s+\S*$/, '');
  return quoteName(`${words}…`);
}

/** What the buttons of a post's card are about: its first words, or its time when it has none. */
export const describePost = (
  text: string | null | undefined,
  date: Date | string | null,
  now: Date,
): string => quoteText(text) || `пост ${formatDate(date, 'moment', now)}`.trim();
