const USUAL_PX = 16;

/** Derived from the page's root font size, which follows the browser's setting. */
export const useFontScale = (): number =>
  Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / USUAL_PX;
