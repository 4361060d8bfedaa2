const USUAL_PX = 16;

/** The browser tells it by the size of the page's own letters. */
export const useFontScale = (): number =>
  Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / USUAL_PX;
