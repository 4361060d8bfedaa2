const SIGN = /\S/gu;

/** The position of the caret after a tool has rewritten the text: behind the same character as before. */
export function caretAfterChange(before: string, after: string, caret: number): number {
  const shorter = Math.min(before.length, after.length);
  let start = 0;
  while (start < shorter && before[start] === after[start]) start++;
  if (caret <= start) return caret;

  let end = 0;
  while (end < shorter - start && before.at(-1 - end) === after.at(-1 - end)) end++;
  if (caret >= before.length - end) return after.length - (before.length - caret);

  const changed = after.slice(start, after.length - end);
  const passed = before.slice(start, caret);
  const share = countSigns(changed) / countSigns(before.slice(start, before.length - end));
  const length = lengthOfSigns(changed, Math.round(countSigns(passed) * share));
  const space = /\s$/.test(passed) ? (/^\s*/.exec(changed.slice(length))?.[0].length ?? 0) : 0;
  return start + length + space;
}

const countSigns = (text: string) => text.match(SIGN)?.length ?? 0;

function lengthOfSigns(text: string, count: number): number {
  let left = count;
  for (const { index, 0: sign } of text.matchAll(SIGN)) {
    if (left <= 1) return left === 1 ? index + sign.length : 0;
    left -= 1;
  }
  return 0;
}
