// Broken characters, control characters other than tab and line breaks, and the private-use range.
const unwanted =
  // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it removes.
  /[\u0000-\u0008\u000B\u000C\u000E-\u001F\u007F\uE000-\uF8FF\uFFFD-\uFFFF]/g;

/** Cleans all texts that a user types or pastes. A text that is mostly unreadable becomes empty. */
export function sanitizeText(text: string | null | undefined): string {
  if (!text) return '';
  const clean = text.replace(unwanted, '');
  const removed = text.length - clean.length;
  return text.length > 10 && removed / text.length > 0.4 ? '' : clean;
}
