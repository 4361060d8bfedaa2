/**
 * Carries a caret over to a rewritten text by setting aside the common start and end and counting
 * letters and digits in the changed middle.
 */
const LETTER = /[\p{L}\p{N}]/gu;

/** Where the caret belongs after a tool has rewritten the text: behind the same letter as before. */
export function caretAfterChange(before: string, after: string, caret: number): number {
  const shorter = Math.min(before.length, after.length);
  let start = 0;
  while (start < shorter && before[start] === after[start]) start++;
  if (caret <= start) return caret;

  let end = 0;
  while (end < shorter - start && before.at(-1 - end) === after.at(-1 - end)) end++;
  if (caret >= before.length - end) return after.length - (before.length - caret);

  const changed = after.slice(start, after.length - end);
  const letters = countLetters(before.slice(start, caret));
  const share = countLetters(changed) / countLetters(before.slice(start, before.length - end));
  // For 'abcd' rewritten as 'xy' with the caret at 2, 2 letters times a share of 2/4 give 1,
  // behind 'x'. `letters &&` avoids 0/0 when the old middle has no letters.
  return start + lengthUpToLetter(changed, letters && Math.round(letters * share));
}

const countLetters = (text: string) => text.match(LETTER)?.length ?? 0;

function lengthUpToLetter(text: string, count: number): number {
  let left = count;
  if (left > 0) {
    for (const { index, 0: letter } of text.matchAll(LETTER)) {
      left -= 1;
      if (left === 0) return index + letter.length;
    }
  }
  return 0;
}
