/** `{1}` stands for the first variable, and so on. */
const NUMBERED = /\{[^\S\n]*(\d+)[^\S\n]*\}/g;
/** Rare letters, each of which stands for a variable. Such a letter in the text itself is hidden, too. */
const LETTER = /[\u3400-\u4DBF]/g;
const FIRST_LETTER = 0x3400;

const VARIABLE = /\{[^{}]+\}|[\u3400-\u4DBF]/g;
/** Dashes are common in the URLs of Wikipedia. */
export const VARIABLE_OR_URL = /\{[^{}]+\}|[\u3400-\u4DBF]|https?:\/\/[^\s|]+[\p{L}\p{N}]/gu;

/**
 * Hides variables such as `{Ветер - пирс}` from a tool, for they only work exactly as they are. The same variable is
 * hidden alike in all texts. `asNumbers`: for the AI, which knows what braces mean and may lose a strange letter.
 */
export function hideVariables({ pattern = VARIABLE, asNumbers = false } = {}) {
  const hidden: string[] = [];
  return {
    hide: (text: string) =>
      text.replace(pattern, (found) => {
        if (!hidden.includes(found)) hidden.push(found);
        const index = hidden.indexOf(found);
        return asNumbers ? `{${index + 1}}` : String.fromCharCode(FIRST_LETTER + index);
      }),
    restore: (text: string) =>
      asNumbers
        ? text.replace(NUMBERED, (mark, place) => hidden[place - 1] ?? mark)
        : text.replace(LETTER, (mark) => hidden[mark.charCodeAt(0) - FIRST_LETTER] ?? mark),
  };
}
