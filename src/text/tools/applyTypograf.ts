import Typograf from 'typograf';

let engine: Typograf | undefined;

// Without these the engine puts blanks into addresses that have no scheme ("vk.com/app1?ref=2")
// and mistakes the quotes at the edges of a wiki link's caption.
const WEB_ADDRESS =
  /(?<![\p{L}\p{N}._-])(?:https?:\/\/)?(?:[\p{L}\p{N}_-]+\.)+\p{L}{2,}(?::\d+)?[/?#][^\s[\]|]*[^\s[\]|.,!?:;…()«»"']/gu;
const WIKI_REFERENCE = /(?<=\[)[^[\]|]{1,500}\|/g;
// The engine makes one alphabet of the letters in "#VKФест", which is then another tag.
const HASHTAG = /#[\p{L}\p{N}_@]+/gu;
const SMILEY = /(?<![^\s\p{L}!?.,])[:;=]['-]?(?:[()]+|[DPРОO3*])(?![^\s.,!?])/gu;
const FROM_TO = /\d\.\.[+-]?\d/g;
// No real text has such quotes or words, and the engine's time grows with the square of their length.
const ENDLESS_ROW = /[«»‹›„“‟”"]{9,}|[\p{L}\p{M}\u00AD]{100,}/gu;

// Made at the first press: building its rules would slow down every start of the app.
function typografEngine(): Typograf {
  if (!engine) {
    engine = new Typograf({ locale: ['ru', 'en-US'] });
    // It takes any "2000-60-70" for a date to turn round, in the middle of a phone number too.
    engine.disableRule('ru/date/fromISO');
    // It makes "+7 (90) 01-23-45-67" of +79001234567.
    engine.disableRule('ru/other/phone-number');
    // "Ленина, 1/2" is a house, not a half.
    engine.disableRule('common/number/fraction');
    engine.addSafeTag(WIKI_REFERENCE);
    engine.addSafeTag(WEB_ADDRESS);
    engine.addSafeTag(HASHTAG);
    engine.addSafeTag(SMILEY);
    engine.addSafeTag(FROM_TO);
    engine.addSafeTag(ENDLESS_ROW);
  }
  return engine;
}

export function applyTypograf(text: string): string {
  if (!text.trim()) return text;
  const typograf = typografEngine();
  // Some of its rules see only what others have left, so one run would leave work to the next press.
  return typograf.execute(typograf.execute(withPlainQuotes(text)));
}

// The engine takes neither an inch for one nor the quotes at a hyphen, as in `"Спартак"-"Зенит"`.
function withPlainQuotes(text: string): string {
  let isOpen = false;
  return text.replace(/["«»\n]/g, (mark, at: number) => {
    const wasOpen = isOpen;
    isOpen = mark === '«' || (mark === '"' && !isOpen);
    if (mark !== '"') return mark;
    if (wasOpen) return /[-–—/]/.test(text.charAt(at + 1)) ? '»' : mark;
    if (/\d/.test(text.charAt(at - 1))) {
      isOpen = false;
      return '″';
    }
    return /\S[-–—/]$/.test(text.slice(Math.max(0, at - 2), at)) ? '«' : mark;
  });
}
