const ADDRESS_DETAILS = /(https?:\/\/[^\s?#]+)[?#]\S*/g;
const QUOTED = /(["'`«“])[^"'`»”]*[а-яё][^"'`»”]*(["'`»”]|$)/gi;
const EMAIL = /[\w.+-]+@[\w-]+\.[\w.-]+/g;
/** No word is so long and mixes letters with digits; tokens, keys and ids do. */
const TOKEN = /(?=[\w.~+-]*[a-z])(?=[\w.~+-]*\d)[\w.~+-]{20,}/gi;

/** The log outlives the account and is sent to others: what a message quotes of the user's stays out of it. */
export const withoutSecrets = (message: string): string =>
  message
    .replace(ADDRESS_DETAILS, '$1?…')
    .replace(QUOTED, '$1…$2')
    .replace(EMAIL, '…')
    .replace(TOKEN, '…');
