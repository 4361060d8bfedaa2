/** Replaces typographic quotation marks, dashes and ellipses by those on a keyboard. */
export function hideAiMarkers(text: string): string {
  return (
    text
      .replace(/[«»„“”]/g, '"')
      .replace(/[‘’‚‛]/g, "'")
      // A minus, as in "Ночью –15". After a number the dash makes a range: "10:00 –18:00".
      .replace(/[—–](?<=(?:^|[^\s\d%₽])[^\S\n]+.)(?=\d)/gm, '-')
      // The lookbehind avoids quadratic time on a long row of spaces.
      .replace(/(?:(?<![^\S\n])[^\S\n]+)?[—–][^\S\n]*/g, (dash) => (dash.length > 1 ? ' - ' : '-'))
      .replace(/^ - /gm, '- ')
      .replace(/ - $/gm, ' -')
      .replace(/…/g, '...')
  );
}
