/** Removes invisible characters, repeated spaces and empty lines. */
export function cleanText(text: string): string {
  return (
    text
      .replace(/\r\n?/g, '\n')
      // A joiner before an emoji stays: it makes one emoji of several, such as a family.
      .replace(/[\u200B\u200C\uFEFF\u2060\u00AD]|\u200D(?!\p{Extended_Pictographic})/gu, '')
      .replace(/[\u00A0\u2007\u202F]/g, ' ')
      .replace(/[ \t]+/g, ' ')
      .replace(/ \n/g, '\n')
      .replace(/\n /g, '\n')
      // The space before a smiley or ".docx" stays.
      .replace(/ (?=[,!?…]|;(?!['-]?[()DP])|\.(?![A-Za-z]))/g, '')
      // "2 : 1" is a score.
      .replace(/ (?=:(?:\s|$))(?!(?<=\d ): \d)/g, '')
      .replace(/\n{3,}/g, '\n\n')
      .trim()
  );
}
