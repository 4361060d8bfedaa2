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

/** How far the list must be scrolled in one direction before the header hides or returns. */
const THRESHOLD = 40;
/** This close to the top of the list the header is always shown. */
const TOP = 20;
const timing = { duration: 250, easing: Easing.out(Easing.cubic) };

/**
 * A header over a list: it hides while the user scrolls down and returns when he scrolls up, all of it on
 * the UI thread. It also returns when `shownFor` changes.
 */
export function useScrollHeader(height: number, shownFor: string) {
  const scrollView = useAnimatedRef();
  const offset = useScrollOffset(scrollView);
  const hiddenPart = useSharedValue(0);
  const isHidden = useSharedValue(false);
  /** How far the list was scrolled in the current direction. */
  const travelled = useSharedValue(0);

  useAnimatedReaction(
    () => offset.get(),
    (now, before) => {
      if (before === null) return;
      const moved = now - before;
      const distance =
        now < TOP ? 0 : moved * travelled.get() < 0 ? moved : travelled.get() + moved;
      travelled.set(distance);
      const shouldHide =
        distance > THRESHOLD || (isHidden.get() && distance >= -THRESHOLD && now >= TOP);
      if (shouldHide === isHidden.get()) return;
      travelled.set(0);
      isHidden.set(shouldHide);
      hiddenPart.set(withTiming(shouldHide ? 1 : 0, timing));
    },
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: it only names the occasion.
  useEffect(() => {
    travelled.set(0);
    isHidden.set(false);
    hiddenPart.set(withTiming(0, timing));
  }, [shownFor, travelled, isHidden, hiddenPart]);

  const style = useAnimatedStyle(() => ({
    transform: [{ translateY: -height * hiddenPart.get() }],
    opacity: 1 - hiddenPart.get(),
  }));
  return { scrollView, style };
}
