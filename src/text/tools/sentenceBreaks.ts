import { findWikiLinks } from '@/text/links/wikiLinks';

const ABBREVIATIONS = new Set(
  (
    'г гг ул пр пр-т пер пл д к корп кв эт стр оф т е им тыс млн млрд руб коп см км м кг гр мин ' +
    'сек ч п пп ст обл пос с р-н др напр тел ред проф акад св о р вв в н э прим рис табл гл ср макс ок'
  ).split(' '),
);

// The lookbehind avoids quadratic time on a long row of dots.
const END = /(?<![!.?…])[!.?…]+[")»]?\s+/g;
const BEGINNING = /^["(«\dA-ZА-ЯЁ]/;
const EMOJI = /^\p{Extended_Pictographic}/u;
const WORD_CHARACTER = /[\p{L}\p{N}-]/u;

/** The positions at which the second and all later sentences begin; `withEmoji` also those that begin with an emoji. */
export function sentenceBreaks(text: string, withEmoji = false): number[] {
  const breaks: number[] = [];
  const prose = withoutWikiLinks(text);
  for (const { index, 0: end } of prose.matchAll(END)) {
    const start = index + end.length;
    const next = prose.slice(start, start + 2);
    if (!BEGINNING.test(next) && !(withEmoji && EMOJI.test(next))) continue;
    if (end[0] !== '.' || !isDotInsideSentence(prose, index)) breaks.push(start);
  }
  return breaks;
}

// Replaces wiki links by "_" of the same length, because a caption may hold a full stop and must not be split.
function withoutWikiLinks(text: string): string {
  let prose = '';
  for (const { start, end } of findWikiLinks(text)) {
    prose += text.slice(prose.length, start) + '_'.repeat(end - start);
  }
  return prose + text.slice(prose.length);
}

export function splitSentences(text: string, withEmoji?: boolean): string[] {
  const starts = [0, ...sentenceBreaks(text, withEmoji)];
  return starts.map((start, i) => text.slice(start, starts[i + 1]).trim()).filter(Boolean);
}

function isDotInsideSentence(text: string, dot: number): boolean {
  const start = wordStart(text, dot);
  const word = text.slice(start, dot);
  if (/^\d\d?$/.test(word)) return startsListItem(text, start);
  // "6 °C." ends with no initial.
  const isInitial = /^[A-ZА-ЯЁ]$/.test(word) && text[start - 1] !== '°';
  return isInitial || ABBREVIATIONS.has(word.toLowerCase());
}

function wordStart(text: string, end: number): number {
  let start = end;
  while (start > 0) {
    const isPair = /[\uDC00-\uDFFF]/.test(text.charAt(start - 1));
    const previous = start - (isPair ? 2 : 1);
    if (!WORD_CHARACTER.test(text.slice(previous, start))) break;
    start = previous;
  }
  return start;
}

function startsListItem(text: string, start: number): boolean {
  if (start === 0 || text[start - 1] === '\n') return true;
  // The minutes of "19:00." begin none.
  if (/\d:/.test(text.slice(start - 2, start))) return false;
  let before = start - 1;
  while (before >= 0 && /\s/.test(text.charAt(before))) before--;
  return text[before] === ':';
}
