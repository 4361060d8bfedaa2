// A search folds thousands of texts with its first letter. So one pass looks only at the few characters that are no
// ordinary ones, and each of these is judged once.
const UNUSUAL = /[^ !-&(-_a-~а-я]/g;
const foldedCharacters = new Map<string, string>();

function foldCharacter(character: string): string {
  let folded = foldedCharacters.get(character);
  if (folded === undefined) {
    folded = character
      .replace('ё', 'е')
      .replace(/["'`´«»‹›‘’‚‛“”„‟′″ʼ]/, '"')
      .replace(/[\p{Pd}−]/u, '-')
      .replace(/\s/, ' ');
    foldedCharacters.set(character, folded);
  }
  return folded;
}

/**
 * Ignores letter case and takes for the same what people type in another way than it is stored: "ё" and "е", all
 * quotation marks, all dashes, and all blanks, of which "Типограф" makes no-break ones. In a composed text (NFC) each
 * character stays in its place.
 */
export const foldCharacters = (text: string): string =>
  // The lower case of "İ" has two characters.
  text.replaceAll('İ', 'i').toLowerCase().replace(UNUSUAL, foldCharacter);

/**
 * Makes texts comparable for a search. Neither blanks at the ends count nor how many stand inside, nor whether an "й" is
 * stored as two characters, as some computers do.
 */
export const foldForSearch = (text: string): string =>
  foldCharacters(text.normalize('NFC')).replace(/ {2,}/g, ' ').trim();
