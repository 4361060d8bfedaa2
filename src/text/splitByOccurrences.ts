import { foldForSearch } from '@/ui/format/foldForSearch';

type Piece = { text: string; start: number; found: boolean };

/** Splits a text at the occurrences of `search`, found as by the searches of lists. */
export function splitByOccurrences(text: string, search = ''): Piece[] {
  const wanted = foldForSearch(search);
  const folded = wanted && foldForSearch(text);
  const pieces: Piece[] = [];
  let done = 0;
  const add = (end: number, found: boolean) => {
    if (end > done) pieces.push({ text: text.slice(done, end), start: done, found });
    done = end;
  };
  for (let at = wanted ? folded.indexOf(wanted) : -1; at >= 0; at = folded.indexOf(wanted, done)) {
    add(at, false);
    add(at + wanted.length, true);
  }
  add(text.length, false);
  return pieces;
}
