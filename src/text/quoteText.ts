import { cutText } from '@/ui/format/cutText';
import { shownText } from './shownText';

const LETTERS = 40;

/** A post's first words in quotation marks, by which its reader knows it; empty when it has none. */
export function quoteText(postText: string | null | undefined): string {
  const [line = ''] = shownText(postText ?? '', LETTERS * 2)
    .trim()
    .split('\n');
  if (line === '') return '';
  if (line.length <= LETTERS) return `«${line}»`;
  // Neither half a word at the end nor a preposition.
  const words = cutText(line, LETTERS).replace(/(\s+\S{1,2})*\s+\S*$/, '');
  return `«${words}…»`;
}
