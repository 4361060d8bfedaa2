/** Behind the site's name: a person, a search, a key. */
const ADDRESS_DETAILS = /(https?:\/\/[^\s/?#]+)[/?#]\S*/g;
/** Files are named by their owners, as "Паспорт Анны.jpg". Behind a colon Android tells what is wrong with one. */
const FILE = /(\b(file|content):\/|(?<![\w/.])\/(data|storage))\/((?!: )[^\n'"|<])*/g;
const QUOTED = /(["'`«“])[^"'`»”]*[а-яё][^"'`»”]*(["'`»”]|$)/gi;
// The lookbehinds avoid quadratic time on endless words, such as encoded pictures.
const EMAIL = /(?<![\w.+-])[\w.+-]+@[\w-]+\.[\w.-]+/g;
/** Tokens, keys and ids: at least 20 characters with both letters and digits. */
const TOKEN = /(?<![\w.~+-])(?=[\w.~+-]*[a-z])(?=[\w.~+-]*\d)[\w.~+-]{20,}/gi;

/**
 * Removes tokens, e-mail addresses, paths of URLs and files, and quoted Russian texts from a log message: the log
 * stays after a sign-out, and users send it to support.
 */
export const redactSecrets = (message: string): string =>
  message
    .replace(ADDRESS_DETAILS, '$1/…')
    .replace(FILE, 'file:…')
    .replace(QUOTED, '$1…$2')
    .replace(EMAIL, '…')
    .replace(TOKEN, '…');
