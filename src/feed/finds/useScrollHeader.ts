import { useEffect } from 'react';
import {
  Easing,
  useAnimatedReaction,
  useAnimatedRef,
  useAnimatedStyle,
  useScrollOffset,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

/** So far the list has to go one way before the header follows. */
const THRESHOLD = 40;
/** This near its top the header is always there. */
const TOP = 20;
const timing = { duration: 250, easing: Easing.out(Easing.cubic) };

/**
 * A header over a list, which slides away while the user reads on and comes back when he turns round. All of
 * it happens on the display's thread. `shownFor`: when it changes, the header comes back.
 */
export function useScrollHeader(height: number, shownFor: string) {
  const scrollView = useAnimatedRef();
  const offset = useScrollOffset(scrollView);
  const away = useSharedValue(0);
  const isAway = useSharedValue(false);
  /** How far the list has gone in one direction. */
  const gone = useSharedValue(0);

  useAnimatedReaction(
    () => offset.get(),
    (now, before) => {
      if (before === null) return;
      const moved = now - before;
      const far = now < TOP ? 0 : moved * gone.get() < 0 ? moved : gone.get() + moved;
      gone.set(far);
      const goes = far > THRESHOLD || (isAway.get() && far >= -THRESHOLD && now >= TOP);
      if (goes === isAway.get()) return;
      gone.set(0);
      isAway.set(goes);
      away.set(withTiming(goes ? 1 : 0, timing));
    },
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: it only names the occasion.
  useEffect(() => {
    gone.set(0);
    isAway.set(false);
    away.set(withTiming(0, timing));
  }, [shownFor, gone, isAway, away]);

  const style = useAnimatedStyle(() => ({
    transform: [{ translateY: -height * away.get() }],
    opacity: 1 - away.get(),
  }));
  return { scrollView, style };
}
