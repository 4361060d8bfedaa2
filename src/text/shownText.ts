import { parseContentText } from './parseContentText';

/** A text's beginning as its reader sees it, with links by their captions: at least so many characters. */
export const shownText = (text: string, enough: number): string =>
  parseContentText(text, enough)
    .map((part) => part.text)
    .join('');
