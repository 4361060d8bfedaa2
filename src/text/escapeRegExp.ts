/** For a text that is a part of a pattern. `RegExp.escape` is missing on phones. */
export const escapeRegExp = (text: string) => text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
