const ACRONYMS = new Set(
  (
    'ТВ РФ США МЧС ЖКХ ГИБДД ДТП СМИ МВД ООО ИП АО ПАО ЗАО НДС ЖД РЖД ДК ЕГЭ ОГЭ ГИА ГСК ТЦ ТРЦ ЦРБ ' +
    'МФЦ ПФР СФР ФСБ ФНС УК ТСЖ ГЭС АЭС ТЭЦ ЛЭП СНТ ГТО ВУЗ СПБ МСК МО ХМАО ЯНАО НАТО ОСАГО КАСКО ' +
    'ЛДПР КПРФ МРОТ ИНН СНИЛС ОМС ДМС ЖЭК ГУП МУП ИИ ' +
    'ДОУ МДОУ МБДОУ МАДОУ МКДОУ МБОУ МАОУ МКОУ СОШ ДЮСШ ДШИ МБУ МАУ МКУ ГБУ ГБУЗ ЕДДС СВО ' +
    'VK IT USA UK EU NATO HR PR API VIP SMS MMS GPS PDF LED HD TV OK AI QR SIM PIN URL USB WI-FI ' +
    'WIFI DIY FAQ'
  ).split(' '),
);

const ROMAN = /^M{0,4}(?:CM|CD|D?C{0,3})(?:XC|XL|L?X{0,3})(?:IX|IV|V?I{0,3})$/;
const LATIN_TWINS: Record<string, string> = { Х: 'X', С: 'C', М: 'M' };

// A variable, and the path and the parameters of a URL count as one word that stays as it is, since they are
// case-sensitive.
const WORD_OR_PATH = /\{[^{}]+\}|\.\p{L}{2,63}(?::\d+)?(?:\/|\?\w+=)[^\s|\]]+|[\p{L}\p{N}-]+/gu;

/** Turns words in capitals into ordinary case, except abbreviations, numerals and initials. */
export function unshout(text: string): string {
  const words = [...text.matchAll(WORD_OR_PATH)];
  let result = '';
  let done = 0;
  let startsSentence = true;
  let isAfterCaps = false;
  let next = 0;
  words.forEach(({ 0: word, index: at }, place) => {
    const between = text.slice(done, at);
    // The dot in "site.RU" doesn't end a sentence. The first word in quotation marks gets a capital like a name.
    if (/[.!?…\n]/.test(between) && !(between === '.' && /^[A-Z]/.test(word)))
      startsSentence = true;
    const startsName = /(?:^|[\s(])["«„“]$/.test(between);
    done = at + word.length;
    const isShouted = isAllCaps(word) && (word.length > 1 || isLetterShouted(place));
    result += between + (isShouted ? quiet(word, startsSentence || startsName) : word);
    startsSentence = false;
    if (showsCase(word)) isAfterCaps = isAllCaps(word);
  });
  return result + text.slice(done);

  /** A single capital letter stays in "план Б", without other capitals beside it, as an initial, and in "+20°С". */
  function isLetterShouted(place: number): boolean {
    const at = words[place]?.index ?? 0;
    if (text[at + 1] === '.' || text[at - 1] === '°') return false;
    while (next <= place || (next < words.length && !showsCase(words[next]?.[0] ?? ''))) next++;
    return isAfterCaps || isAllCaps(words[next]?.[0] ?? '');
  }
}

/** Whether a word tells if the text around is in capitals: not a single capital, a number, a path or a variable. */
const showsCase = (word: string) => /^(?:[а-яё]$|[\p{N}-]*\p{L}.)/u.test(word);

function quiet(word: string, isFirst: boolean): string {
  if (staysInCapitals(word)) return word;
  const parts = word.split('-').map((part) => (isNumeralOrKnown(part) ? part : part.toLowerCase()));
  const text = parts.join('-');
  return isFirst ? text.charAt(0).toUpperCase() + text.slice(1) : text;
}

function isAllCaps(word: string): boolean {
  return /^[A-ZА-ЯЁ\d-]+$/.test(word) && /[A-ZА-ЯЁ]/.test(word);
}

function staysInCapitals(word: string): boolean {
  if (isNumeralOrKnown(word) || /\d/.test(word)) return true;
  const letters = word.replaceAll('-', '');
  return /^[^АЕЁИОУЫЭЮЯAEIOUY]{2,5}$/.test(letters);
}

const isNumeralOrKnown = (word: string) =>
  word !== '' && (ACRONYMS.has(word) || isRomanNumeral(word));

function isRomanNumeral(word: string): boolean {
  // A single "С" is the preposition, not the Roman numeral for 100.
  if (word === 'С' || word.length > 8) return false;
  return ROMAN.test(word.replace(/[ХСМ]/g, (letter) => LATIN_TWINS[letter] ?? letter));
}
