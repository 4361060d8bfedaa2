import Typograf from 'typograf';
import { HASHTAG } from '@/text/hashtag';

let engine: Typograf | undefined;

// The parts of a text that Typograf must not change. It would put spaces into URLs without a scheme
// ("vk.com/app1?ref=2") and use the wrong quotation marks in the caption of a wiki link.
const WEB_ADDRESS =
  /(?<![\p{L}\p{N}._-])(?:https?:\/\/)?(?:[\p{L}\p{N}_-]+\.)+\p{L}{2,}(?::\d+)?[/?#][^\s[\]|]*[^\s[\]|.,!?:;…()«»"']/gu;
const WIKI_REFERENCE = /(?<=\[)[^[\]|]{1,500}\|/g;
// Typograf would replace Latin letters by Cyrillic ones in "#VKФест", which makes it another hashtag.
const TAG = new RegExp(HASHTAG, 'gu');
const SMILEY = /(?<![^\s\p{L}!?.,])[:;=]['-]?(?:[()]+|[DPРОO3*])(?![^\s.,!?])/gu;
const FROM_TO = /\d\.\.[+-]?\d/g;
// No real text has such rows of quotation marks or such words, on which Typograf takes quadratic time.
const ENDLESS_ROW = /[«»‹›„“‟”"]{9,}|[\p{L}\p{M}\u00AD]{100,}/gu;

// Created at the first use, because building the rules would slow down the app's start.
function typografEngine(): Typograf {
  if (!engine) {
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
    engine.addSafeTag(FROM_TO);
    engine.addSafeTag(ENDLESS_ROW);
  }
  return engine;
}

export function applyTypograf(text: string): string {
  if (!text.trim()) return text;
  const typograf = typografEngine();
  // Twice, because some rules depend on the result of later ones: a second press would change the text again.
  return typograf.execute(typograf.execute(withPlainQuotes(text)));
}

const BEGINS_WITH_LETTER = /^[\p{L}\p{N}]/u;
const BEGINS_WITH_EMOJI = /^\p{Extended_Pictographic}/u;
const ENDS_WITH_LETTER = /[\p{L}\p{N}]$/u;

// Typograf confuses inches with quotation marks, and leaves those that have anything but a space or the usual
// punctuation beside them, as in `"Спартак"-"Зенит"` or `🎉"Ура"`.
function withPlainQuotes(text: string): string {
  let isOpen = false;
  return text.replace(/["«»\n]/g, (mark, at: number) => {
    const wasOpen = isOpen;
    isOpen = mark === '«' || (mark === '"' && !isOpen);
    if (mark !== '"') return mark;
    const before = text.slice(Math.max(0, at - 2), at);
    const after = text.slice(at + 1, at + 3);
    if (wasOpen) return BEGINS_WITH_LETTER.test(after) || /\s$/.test(before) ? mark : '»';
    if (/\d$/.test(before)) {
      // A quoted word, as in `5"Б"`, or inches.
      if (/^"\p{L}{1,100}"/u.test(text.slice(at, at + 102))) return '«';
      isOpen = false;
      return '″';
    }
    const isOpening = BEGINS_WITH_LETTER.test(after) || BEGINS_WITH_EMOJI.test(after);
    return isOpening && !ENDS_WITH_LETTER.test(before) ? '«' : mark;
  });
}
