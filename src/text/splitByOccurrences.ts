type Piece = { text: string; start: number; found: boolean };

/** Splits a text at the occurrences of `search`, ignoring case. */
export function splitByOccurrences(text: string, search: string): Piece[] {
  if (!search) return [{ text, start: 0, found: false }];
  const pattern = new RegExp(search.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&'), 'gi');
  const pieces: Piece[] = [];
  let done = 0;
  for (const { index, 0: found } of text.matchAll(pattern)) {
    if (index > done) pieces.push({ text: text.slice(done, index), start: done, found: false });
    pieces.push({ text: found, start: index, found: true });
    done = index + found.length;
  }
  if (done < text.length) pieces.push({ text: text.slice(done), start: done, found: false });
  return pieces;
}
