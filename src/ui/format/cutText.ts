const JOINER = '\u200D';
const HIGH_HALF = /[\uD800-\uDBFF]/;
const LOW_HALF = /[\uDC00-\uDFFF]/;
const CONTINUES = /^(?:\p{M}|\p{Emoji_Modifier}|[\u200D\u{E0020}-\u{E007F}])/u;
const FLAG_LETTERS_AT_END = /\p{Regional_Indicator}+$/u;

// Longer than any real character, so that a text made only of joiners isn't cut to nothing.
const LONGEST_CHARACTER = 64;

/** Cuts a text to `limit` UTF-16 units, without splitting an emoji or an accented letter. */
export function cutText(text: string, limit: number): string {
  if (limit <= 0) return '';
  if (text.length <= limit) return text;
  const nearest = splitsPair(text, limit) ? limit - 1 : limit;
  for (let end = nearest; end >= 0 && end > limit - LONGEST_CHARACTER; end--) {
    if (!splitsCharacter(text, end)) return text.slice(0, end);
  }
  return text.slice(0, nearest);
}

function splitsPair(text: string, end: number): boolean {
  return LOW_HALF.test(text.charAt(end)) && HIGH_HALF.test(text.charAt(end - 1));
}

function splitsCharacter(text: string, end: number): boolean {
  if (end === 0) return false;
  if (splitsPair(text, end) || text[end - 1] === JOINER) return true;
  const next = String.fromCodePoint(text.codePointAt(end) ?? 0);
  if (CONTINUES.test(next)) return true;
  if (!/^\p{Regional_Indicator}/u.test(next)) return false;
  const flagLetters = FLAG_LETTERS_AT_END.exec(text.slice(Math.max(0, end - 400), end));
  return ((flagLetters?.[0].length ?? 0) / 2) % 2 === 1;
}
