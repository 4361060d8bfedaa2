/**
 * Makes texts comparable for a search, without changing their length: ignores letter case, takes "ё" for "е", as most
 * people type it, and a no-break space, which "Типограф" puts between many words, for a space.
 */
export const foldForSearch = (text: string): string =>
  text.toLowerCase().replaceAll('ё', 'е').replace(/\s/g, ' ');
