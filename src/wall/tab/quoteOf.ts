import type { WallPost } from '@/records/vk';
import { cutText } from '@/text/cutText';
import { parseContentText } from '@/text/parseContentText';
import { postKey } from '@/vk/wallPost';

const LETTERS = 40;

/** The post's first words in quotation marks, by which its reader knows it; its address when it has none. */
export function quoteOf(post: WallPost): string {
  const text = parseContentText(post.text, LETTERS * 2)
    .map((part) => part.text)
    .join('');
  const [line = ''] = text.trim().split('\n');
  if (line === '') return `wall${postKey(post)}`;
  if (line.length <= LETTERS) return `«${line}»`;
  // Neither half a word at the end nor a preposition.
  const words = cutText(line, LETTERS).replace(/(\s+\S{1,2})*\s+\S*$/, '');
  return `«${words}…»`;
}
