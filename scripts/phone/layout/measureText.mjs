import { globSync } from 'node:fs';
import { basename } from 'node:path';
import { openSync } from 'fontkit';

/** Physical pixels in a point. Android measures texts in whole pixels. */
export const SCALE = 3;

const fonts = new Map(
  globSync('assets/fonts/*.ttf').map((path) => [basename(path, '.ttf'), openSync(path)]),
);
const getFont = ({ fontFamily }) => fonts.get(fontFamily) ?? fonts.get('PlusJakartaSans-Regular');
const toPixels = (size = 14) => Math.ceil(size * SCALE);

/** A line can end after a space, also one without a width, a soft hyphen, a dash, or a hyphen or slash that no number follows. */
const PARTS =
  /\n|(?:[^\s\-–—/\u00ad\u200b]|[\u00a0\u202f]|[-/](?=\d))*(?:(?:[-–—/]*[–—]|[-/]+(?!\d))[^\S\n]*|[\u00ad\u200b]|[^\S\n\u00a0\u202f]+|(?=\n)|$)/gu;
const EMOJI = /(\p{Extended_Pictographic}\uFE0F?)/u;
/** Of emoji and of monospaced letters, which come from the phone's own fonts, relative to the font size. */
const FOREIGN_WIDTH = { emoji: 1.17, monospace: 0.6 };

const widths = new Map();

function measure(text, style) {
  const { fontFamily, fontSize, fontVariant, letterSpacing = 0 } = style;
  const key = [fontFamily, fontVariant, text].join();
  if (!widths.has(key)) {
    const font = getFont(style);
    const measurePart = (part) => {
      if (EMOJI.test(part)) return FOREIGN_WIDTH.emoji;
      if (fontFamily === 'monospace') return FOREIGN_WIDTH.monospace * part.length;
      return font.layout(part, fontVariant ? ['tnum'] : []).advanceWidth / font.unitsPerEm;
    };
    const parts = text.split(EMOJI).filter(Boolean);
    widths.set(
      key,
      parts.map(measurePart).reduce((sum, width) => sum + width, 0),
    );
  }
  return widths.get(key) * toPixels(fontSize) + letterSpacing * SCALE * text.length;
}

function getLineHeight(style) {
  if (style.lineHeight) return Math.ceil(style.lineHeight * SCALE);
  const { ascent, descent, unitsPerEm } = getFont(style);
  const size = toPixels(style.fontSize) / unitsPerEm;
  return Math.round(ascent * size) + Math.round(-descent * size);
}

/** The room for accents above the first line and below the last one, which Android adds by default. */
function getFontPadding(style) {
  const { ascent, descent, bbox, unitsPerEm } = getFont(style);
  const room = bbox.maxY - ascent + descent - bbox.minY;
  return Math.round((room * toPixels(style.fontSize)) / unitsPerEm);
}

/**
 * Breaks a text, given as `runs` of one style each, into lines. All results are in points: the `lines`, each with its
 * runs, and the size of the whole. `base` is the style of an empty text.
 */
export function breakText(runs, { maxWidth = Number.POSITIVE_INFINITY, maxLines, padded, base }) {
  const limit = Math.floor(maxWidth * SCALE + 0.001);
  let lines = fillLines(runs, limit, base);
  const isWrapped = lines.some((line) => line.isFull);
  const width = isWrapped ? limit : Math.ceil(Math.max(...lines.map((line) => line.width)));
  if (isWrapped && base.textBreakStrategy === 'balanced') lines = balance(runs, limit, base, lines);

  const shown = maxLines > 0 ? lines.slice(0, maxLines) : lines;
  // The rest of the paragraph stands on the last line too, where it is cut.
  for (let index = shown.length; index < lines.length && lines[index - 1].isFull; index++) {
    shown.at(-1).runs.push(...lines[index].runs);
    shown.at(-1).isCut = true;
  }
  const height = shown.reduce((sum, line) => sum + line.height, padded ? getFontPadding(base) : 0);
  return {
    base,
    lines: shown.map((line) => ({ ...line, height: line.height / SCALE })),
    width: Math.min(width, limit) / SCALE,
    height: height / SCALE,
  };
}

/** Lines of similar length: as narrow as they can be without becoming more, or breaking a word. */
function balance(runs, limit, base, lines) {
  let balanced = lines;
  for (let width = limit - SCALE; width > limit / 2; width -= 4 * SCALE) {
    const narrower = fillLines(runs, width, base);
    if (narrower.length > lines.length || narrower.some((line) => line.hasBrokenWord)) break;
    balanced = narrower;
  }
  return balanced;
}

function fillLines(runs, limit, base) {
  const lines = [];
  const begin = () => lines.push({ runs: [], width: 0, height: 0, isFull: false });
  const wrap = () => {
    const line = lines.at(-1);
    line.isFull = true;
    line.runs.at(-1).text = line.runs.at(-1).text.replace(/\u00AD$/, '-');
    begin();
  };
  const add = ({ text, style, box }, width) => {
    const line = lines.at(-1);
    const last = line.runs.at(-1);
    if (last && !box && last.style === style) last.text += text;
    else line.runs.push({ text, style, box });
    line.width += width;
    line.height = Math.max(line.height, box ? box.height * SCALE : getLineHeight(style));
  };
  const measureRuns = (parts) =>
    parts.reduce(
      (sum, { text, style, box }) => sum + (box ? box.width * SCALE : measure(text, style)),
      0,
    );
  const fits = (width) => lines.at(-1).width + width <= limit + 0.5;

  begin();
  for (const part of splitRuns(runs)) {
    if (part[0].text === '\n') {
      lines.at(-1).height ||= getLineHeight(part[0].style);
      begin();
      continue;
    }
    const last = part.at(-1);
    // The space after the last word of a line may stand outside.
    const visible = measureRuns([...part.slice(0, -1), { ...last, text: last.text.trimEnd() }]);
    if (!fits(visible) && lines.at(-1).width > 0) wrap();
    if (fits(visible)) {
      for (const run of part) add(run, measureRuns([run]));
      continue;
    }
    // A word that is wider than a line breaks anywhere.
    lines.at(-1).hasBrokenWord = true;
    for (const { text, style, box } of part) {
      for (const letter of box ? [''] : text) {
        const width = measureRuns([{ text: letter, style, box }]);
        if (!fits(width) && lines.at(-1).width > 0) wrap();
        add({ text: letter, style, box }, width);
      }
    }
  }
  lines.at(-1).height ||= getLineHeight(base);
  return lines;
}

/** Splits a text where lines can end; a part can have runs of several styles. A view counts as a letter. */
function splitRuns(runs) {
  const whole = runs.map(({ text, box }) => (box ? '\uFFFC' : text)).join('');
  const parts = [];
  const left = runs.map((run) => ({ ...run, text: run.box ? '\uFFFC' : run.text }));
  for (const { 0: part } of whole.matchAll(PARTS)) {
    const own = [];
    for (let missing = part.length; missing > 0; ) {
      const [run] = left;
      const text = run.text.slice(0, missing);
      if (text) own.push({ ...run, text: run.box ? '' : text });
      missing -= text.length;
      run.text = run.text.slice(text.length);
      if (run.text === '') left.shift();
    }
    if (own.length > 0) parts.push(own);
  }
  return parts;
}
