/** For searches: ignores letter case, and takes "ё" for "е", as most people type it. */
export const foldLetters = (text: string): string => text.toLowerCase().replaceAll('ё', 'е');
