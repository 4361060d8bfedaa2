/** The phone's app carries its faces inside (see app.config.ts): faces loaded while it runs lose their weights. */
export function useAppFonts(): boolean {
  return true;
}
