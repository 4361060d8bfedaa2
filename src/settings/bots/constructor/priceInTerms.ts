/** Stands for the price while the terms of advertising are edited. */
export const PRICE = '[цена]';

/** The bot puts the price in place of "{price}", which users couldn't guess. */
export const termsToEditor = (terms: string) => terms.replaceAll('{price}', PRICE);

export const termsToStored = (text: string) => text.replace(/\[\s*цена\s*\]/gi, '{price}');
