/** Turns typographic quotes, dashes and ellipses into what a keyboard types. */
export function hideAiMarkers(text: string): string {
  return (
    text
      .replace(/[«»„“”]/g, '"')
      .replace(/[‘’‚‛]/g, "'")
      // The look-behind keeps a long run of blanks from being scanned once for each blank.
      .replace(/(?:(?<![^\S\n])[^\S\n]+)?[—–][^\S\n]*/g, (dash) => (dash.length > 1 ? ' - ' : '-'))
      .replace(/^ - /gm, '- ')
      .replace(/ - $/gm, ' -')
      .replace(/…/g, '...')
  );
}
