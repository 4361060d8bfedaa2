/** On a phone app.config.ts builds the fonts into the app, because fonts loaded at run time lose their weights. */
export function useAppFonts(): boolean {
  return true;
}
