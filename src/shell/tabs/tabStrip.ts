const HISTORY_LIMIT = 20;

export type TabStrip = {
  /** The tab the strip is at or moving to. */
  logical: number;
  /** The tab whose page takes touches; follows the logical one when the strip comes to rest. */
  committed: number;
  /** The tabs left, oldest first. */
  history: readonly number[];
};

export const createTabStrip = (index: number): TabStrip => ({
  logical: index,
  committed: index,
  history: [],
});

/** Called when a tab is pressed or a swipe released. `from` is the tab that was current at that moment. */
export function startSwitch(strip: TabStrip, to: number, from = strip.logical): TabStrip {
  // A swipe is evaluated on the UI thread. If a press has changed the tab before its result arrives here,
  // the press wins.
  if (from !== strip.logical || to === strip.logical) return strip;
  const history = [...strip.history, strip.logical].slice(-HISTORY_LIMIT);
  return { ...strip, logical: to, history };
}

/** Called when an animation has ended at `index`. Ignored if the user has switched again meanwhile. */
export function commitTab(strip: TabStrip, index: number): TabStrip {
  if (index !== strip.logical || index === strip.committed) return strip;
  return { ...strip, committed: index };
}

/** Goes back to the previous tab; without one it returns the same strip. */
export function stepBack(strip: TabStrip): TabStrip {
  const previous = strip.history.at(-1);
  if (previous === undefined) return strip;
  return { logical: previous, committed: previous, history: strip.history.slice(0, -1) };
}

type Release = {
  index: number;
  /** How far the strip was dragged from the position of `index`, between its two ends. */
  displacement: number;
  /** Points per second. */
  velocity: number;
  width: number;
  tabCount: number;
};

/** The tab to spring to when the finger lets go. */
export function findSwipeTarget({
  index,
  displacement,
  velocity,
  width,
  tabCount,
}: Release): number {
  'worklet';
  const isWanted = Math.abs(displacement) > 0.3 * width || Math.abs(velocity) > 500;
  // At either end the strip can't be pulled further, so a flick there goes nowhere.
  if (!isWanted || displacement === 0) return index;
  const target = displacement < 0 ? index + 1 : index - 1;
  return target >= 0 && target < tabCount ? target : index;
}
