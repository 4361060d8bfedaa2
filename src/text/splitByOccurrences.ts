import { foldCharacters, foldForSearch } from '@/ui/format/foldForSearch';
import { escapeRegExp } from './escapeRegExp';

export type Piece = { text: string; start: number; found: boolean };

/** Splits a text at the occurrences of `search`, found as by the searches of lists. */
export function splitByOccurrences(text: string, search = ''): Piece[] {
  const wanted = foldForSearch(search);
  if (!wanted) return text ? [{ text, start: 0, found: false }] : [];
  // It looks the same, and has its characters where the folded text has them.
  const composed = text.normalize('NFC');
  const pattern = escapeRegExp(wanted).replaceAll(' ', ' +');
  const pieces: Piece[] = [];
  let done = 0;
  const add = (end: number, found: boolean) => {
    if (end > done) pieces.push({ text: composed.slice(done, end), start: done, found });
    done = end;
  };
  for (const { 0: match, index } of foldCharacters(composed).matchAll(new RegExp(pattern, 'g'))) {
    add(index, false);
    add(index + match.length, true);
  }
  add(composed.length, false);
  return pieces;
}
