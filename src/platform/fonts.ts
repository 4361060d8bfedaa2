/**
 * The phone's app carries its faces inside (see app.config.ts). Faces loaded while it runs would be
 * asked for in weight 400 always, and so would the system's face that draws the Cyrillic in their place.
 */
export function useAppFonts(): boolean {
  return true;
}
