import Typograf from 'typograf';
import { HASHTAG } from '@/text/hashtag';
import { closeQuotedNames } from './closeQuotedNames';

let engine: Typograf | undefined;

// The parts of a text that Typograf must not change. It would put spaces into URLs without a scheme
// ("vk.com/app1?ref=2") and use the wrong quotation marks in the caption of a wiki link.
const WEB_ADDRESS =
  /(?<![\p{L}\p{N}._-])(?:https?:\/\/)?(?:[\p{L}\p{N}_-]+\.)+\p{L}{2,}(?::\d+)?[/?#][^\s[\]|]*[^\s[\]|.,!?:;…()«»"']/gu;
const WIKI_REFERENCE = /(?<=\[)[^[\]|]{1,500}\|/g;
// Typograf would replace Latin letters by Cyrillic ones in "#VKФест", which makes it another hashtag.
const TAG = new RegExp(HASHTAG, 'gu');
// A letter is one only at the end of a line: "Дождь :с", but "Открыто :с 9 до 18".
const SMILEY =
  /(?<![^\s\p{L}!?.,])[:;=]['-]?(?:[()[\]{}]+|[DPРОO3*/\\|]|[cCсСpрoо](?=[.!?]*$))(?![^\s.,!?])/gmu;
const ARROWS = /<{2,}|>{2,}/g;
// "5..10" and "2 : 1".
const BETWEEN_NUMBERS = /(?<=\d)(?:\.\.[+-]?| : )(?=\d)/g;
// No real text has such rows of quotation marks or such words, on which Typograf takes quadratic time.
const ENDLESS_ROW = /[«»‹›„“‟”"]{9,}|[\p{L}\p{M}\u00AD]{100,}/gu;

// Created at the first use, because building the rules would slow down the app's start.
function typografEngine(): Typograf {
  if (!engine) {
    // Typograf leaves the order of rules with the same index to chance: phones would turn "18 :30" into "18: 30".
    const byPlace = Typograf.getRules().sort(
      (a, b) => a.index - b.index || (a.name < b.name ? 1 : -1),
    );
    byPlace.forEach((rule, index) => {
      rule.index = index;
    });
    engine = new Typograf({ locale: ['ru', 'en-US'] });
    // Would reorder "2000-60-70" in a phone number like a date.
    engine.disableRule('ru/date/fromISO');
    // Would turn +79001234567 into "+7 (90) 01-23-45-67".
    engine.disableRule('ru/other/phone-number');
    // Would turn the house number in "Ленина, 1/2" into "½".
    engine.disableRule('common/number/fraction');
    engine.addSafeTag(WIKI_REFERENCE);
    engine.addSafeTag(WEB_ADDRESS);
    engine.addSafeTag(TAG);
    engine.addSafeTag(SMILEY);
    engine.addSafeTag(ARROWS);
    engine.addSafeTag(BETWEEN_NUMBERS);
    engine.addSafeTag(ENDLESS_ROW);
  }
  return engine;
}

export function applyTypograf(text: string): string {
  if (!text.trim()) return text;
  const typograf = typografEngine();
  // Twice: some rules need the result of later ones, and one run leaves every other comma of "S,M,L" without its space.
  return closeQuotedNames(typograf.execute(typograf.execute(withPlainQuotes(text))));
}

const BEGINS_WITH_LETTER = /^[\p{L}\p{N}]/u;
const BEGINS_WITH_EMOJI = /^\p{Extended_Pictographic}/u;
const ENDS_WITH_LETTER = /\p{L}$/u;
const ENDS_WITH_WORD = /[^\s([{«"]$/u;
const QUOTED = /^"\p{L}(?:[^"\n]{0,98}\p{L})?"/u;
const CLOSED_NEXT = /[^"«»\n]*[^\s"«»]["»](?![\p{L}\p{N}])/uy;

// Typograf confuses inches with quotation marks, and leaves those that have anything but a space or the usual
// punctuation beside them, as in `"Спартак"-"Зенит"` or `🎉"Ура"`.
function withPlainQuotes(typed: string): string {
  // Phones and AIs write “Ура”.
  const text = typed.replace(/[„“”]/g, '"');
  let open = 0;
  return text.replace(/["«»\n]/g, (mark, at: number) => {
    if (mark !== '"') {
      open = mark === '\n' ? 0 : Math.max(0, open + (mark === '«' ? 1 : -1));
      return mark;
    }
    const wasOpen = open > 0;
    const before = text.slice(Math.max(0, at - 2), at);
    const after = text.slice(at + 1, at + 3);
    const isInWord =
      (wasOpen ? ENDS_WITH_WORD : ENDS_WITH_LETTER).test(before) && BEGINS_WITH_LETTER.test(after);
    if (isInWord || (/^$|\s$/.test(before) && /^(?:\s|$)/.test(after))) {
      // A space is missing or misplaced, as in `ООО"Ромашка"`: the mark changes only together with its other half.
      CLOSED_NEXT.lastIndex = at + 1;
      const isOpening = open < 2 && CLOSED_NEXT.test(text);
      if (!wasOpen && !isOpening) return mark;
      open += isOpening ? 1 : -1;
      return isOpening ? '«' : '»';
    }
    if (wasOpen) {
      const isInner = BEGINS_WITH_LETTER.test(after) || /\s$/.test(before);
      open += isInner ? 1 : -1;
      return isInner ? mark : '»';
    }
    if (/\d$/.test(before) && !QUOTED.test(text.slice(at, at + 102))) return '″';
    open = 1;
    const isOpening = BEGINS_WITH_LETTER.test(after) || BEGINS_WITH_EMOJI.test(after);
    return isOpening && !ENDS_WITH_LETTER.test(before) ? '«' : mark;
  });
}
