import { parseContentText } from './parseContentText';

/** A text as its reader sees it, with links by their captions; of a long one at least the first `enough` characters. */
export const shownText = (text: string, enough?: number): string =>
  parseContentText(text, enough)
    .map((part) => part.text)
    .join('');
