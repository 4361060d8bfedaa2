/** Removes invisible characters, surplus blanks and empty lines. */
export function cleanText(text: string): string {
  return (
    text
      .replace(/\r\n?/g, '\n')
      // Before an emoji the joiner is what holds a family or a profession together.
      .replace(/[\u200B\u200C\uFEFF\u2060\u00AD]|\u200D(?!\p{Extended_Pictographic})/gu, '')
      .replace(/[\u00A0\u2007\u202F]/g, ' ')
      .replace(/[ \t]+/g, ' ')
      .replace(/ \n/g, '\n')
      .replace(/\n /g, '\n')
      // A smiley keeps its distance, and so does ".docx".
      .replace(/ (?=[,!?…]|;(?!['-]?[()DP])|\.(?![A-Za-z]))/g, '')
      .replace(/ (?=:(?:\s|$))/g, '')
      .replace(/\n{3,}/g, '\n\n')
      .trim()
  );
}
