const HISTORY_LIMIT = 20;

export type TabStrip = {
  /** The tab the strip is at or moving to. */
  logical: number;
  /** The tab whose page takes touches; follows the logical one when the strip comes to rest. */
  committed: number;
  /** The tabs left, oldest first. */
  history: readonly number[];
};

export const stripAt = (index: number): TabStrip => ({
  logical: index,
  committed: index,
  history: [],
});

/** A tab was pressed, or a swipe let go, `from` the tab the strip stood for at that moment. */
export function startSwitch(strip: TabStrip, to: number, from = strip.logical): TabStrip {
  // A swipe decides off the logic thread; a press that overtook it on the way has the last word.
  if (from !== strip.logical || to === strip.logical) return strip;
  const history = [...strip.history, strip.logical].slice(-HISTORY_LIMIT);
  return { ...strip, logical: to, history };
}

/** An animation has brought the strip to rest at `index`; a later switch makes that old news. */
export function settle(strip: TabStrip, index: number): TabStrip {
  if (index !== strip.logical || index === strip.committed) return strip;
  return { ...strip, committed: index };
}

/** The same strip when there is nothing to go back to. */
export function stepBack(strip: TabStrip): TabStrip {
  const previous = strip.history.at(-1);
  if (previous === undefined) return strip;
  return { logical: previous, committed: previous, history: strip.history.slice(0, -1) };
}

type Release = {
  index: number;
  /** How far the strip was pulled from the place of `index`, between its two ends. */
  displacement: number;
  /** Points per second. */
  velocity: number;
  width: number;
  tabCount: number;
};

/** The tab to spring to when the finger lets go. */
export function swipeTarget({ index, displacement, velocity, width, tabCount }: Release): number {
  'worklet';
  const isWanted = Math.abs(displacement) > 0.3 * width || Math.abs(velocity) > 500;
  // At either end the strip can't be pulled further, so a flick there goes nowhere.
  if (!isWanted || displacement === 0) return index;
  const target = displacement < 0 ? index + 1 : index - 1;
  return target >= 0 && target < tabCount ? target : index;
}
