import { quoteName } from '@/core/community/communityNames';
import { cutText } from '@/ui/format/cutText';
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
