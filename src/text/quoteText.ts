import { cutText } from '@/ui/text/cutText';
import { parseContentText } from './parseContentText';

const LETTERS = 40;

/** A post's first words in quotation marks, by which its reader knows it; empty when it has none. */
export function quoteText(postText: string | null | undefined): string {
  const text = parseContentText(postText ?? '', LETTERS * 2)
    .map((part) => part.text)
    .join('');
  const [line = ''] = text.trim().split('\n');
  if (line === '') return '';
  if (line.length <= LETTERS) return `«${line}»`;
  // Neither half a word at the end nor a preposition.
  const words = cutText(line, LETTERS).replace(/(\s+\S{1,2})*\s+\S*$/, '');
  return `«${words}…»`;
}
