import { cutText } from './cutText';

/** The length of a text in code points, as services count it, not in UTF-16 units. */
export const charCount = (text: string) => Array.from(text).length;

/**
 * Limits a typed text to `limit` code points, without splitting an emoji that is made of several. What doesn't fit is
 * cut from what was typed or pasted into `before`, not from what stood behind it.
 */
export function limitChars(text: string, limit: number, before = ''): string {
  if (text.length <= limit) return text;
  const [chars, earlier] = [Array.from(text), Array.from(before)];
  if (chars.length <= limit) return text;
  let kept = 0;
  while (kept < earlier.length && chars.at(-1 - kept) === earlier.at(-1 - kept)) kept++;
  const end = chars.length - kept;
  const left = Math.max(limit, earlier.length) - kept;
  const inserted = chars.slice(0, end).join('');
  return (
    cutText(inserted, chars.slice(0, Math.min(left, end)).join('').length) +
    chars.slice(end).join('')
  );
}
