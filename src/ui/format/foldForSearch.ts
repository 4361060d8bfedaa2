/**
 * Ignores letter case and takes for the same what people type in another way than it is stored: "ё" and "е", all
 * quotation marks, all dashes, and all blanks, of which "Типограф" makes no-break ones. In a composed text (NFC) each
 * character stays in its place.
 */
export const foldCharacters = (text: string): string =>
  text
    // Its lower case has two characters.
    .replaceAll('İ', 'i')
    .toLowerCase()
    .replaceAll('ё', 'е')
    .replace(/["'`´«»‹›‘’‚‛“”„‟′″ʼ]/g, '"')
    .replace(/[\p{Pd}−]/gu, '-')
    .replace(/\s/g, ' ');

/**
 * Makes texts comparable for a search. Neither blanks at the ends count nor how many stand inside, nor whether an "й" is
 * stored as two characters, as some computers do.
 */
export const foldForSearch = (text: string): string =>
  foldCharacters(text.normalize('NFC')).replace(/ +/g, ' ').trim();
