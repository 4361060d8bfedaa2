const ACRONYMS = new Set(
  (
    'ТВ РФ США МЧС ЖКХ ГИБДД ДТП СМИ МВД ООО ИП АО ПАО ЗАО НДС ЖД РЖД ДК ЕГЭ ОГЭ ГИА ГСК ТЦ ТРЦ ЦРБ ' +
    'МФЦ ПФР СФР ФСБ ФНС УК ТСЖ ГЭС АЭС ТЭЦ ЛЭП СНТ ГТО ВУЗ СПБ МСК МО ХМАО ЯНАО НАТО ОСАГО КАСКО ' +
    'ЛДПР КПРФ МРОТ ИНН СНИЛС ОМС ДМС ЖЭК ГУП МУП ИИ ' +
    'VK IT USA UK EU NATO HR PR API VIP SMS MMS GPS PDF LED HD TV OK AI QR SIM PIN URL USB WI-FI ' +
    'WIFI DIY FAQ'
  ).split(' '),
);

const ROMAN = /^M{0,4}(?:CM|CD|D?C{0,3})(?:XC|XL|L?X{0,3})(?:IX|IV|V?I{0,3})$/;
const LATIN_TWINS: Record<string, string> = { Х: 'X', С: 'C', М: 'M' };

// An address keeps its path and parameters: there a small letter leads elsewhere.
const WORD_OR_PATH = /\.\p{L}{2,63}(?::\d+)?(?:\/|\?\w+=)[^\s|\]]+|[\p{L}\p{N}-]+/gu;

/** Turns words in capitals into ordinary case, except abbreviations, numerals and initials. */
export function unshout(text: string): string {
  let isSentenceStart = true;
  let done = 0;
  return text.replace(WORD_OR_PATH, (word, at: number) => {
    if (/[.!?…\n]/.test(text.slice(done, at))) isSentenceStart = true;
    done = at + word.length;
    const startsSentence = isSentenceStart;
    isSentenceStart = false;
    const isInitial = word.length === 1 && text[done] === '.';
    if (!isAllCaps(word) || isInitial || staysInCapitals(word)) return word;
    const quiet = word.toLowerCase();
    return startsSentence ? quiet.charAt(0).toUpperCase() + quiet.slice(1) : quiet;
  });
}

function isAllCaps(word: string): boolean {
  return /^[A-ZА-ЯЁ\d-]+$/.test(word) && /[A-ZА-ЯЁ]/.test(word);
}

function staysInCapitals(word: string): boolean {
  if (ACRONYMS.has(word) || /\d/.test(word) || isRomanNumeral(word)) return true;
  const letters = word.replaceAll('-', '');
  return /^[^АЕЁИОУЫЭЮЯAEIOUY]{2,5}$/.test(letters);
}

function isRomanNumeral(word: string): boolean {
  // Alone it is the preposition.
  if (word === 'С' || word.length > 8) return false;
  return ROMAN.test(word.replace(/[ХСМ]/g, (letter) => LATIN_TWINS[letter] ?? letter));
}
