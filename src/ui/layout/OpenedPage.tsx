import {
  createContext,
  type Dispatch,
  type SetStateAction,
  use,
  useInsertionEffect,
  useLayoutEffect,
} from 'react';
import { StyleSheet, type ViewProps } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { closeKeyboard } from '@/platform/screen/closeKeyboard';
import { useAppTheme } from '@/ui/ThemeProvider';

const timing = { duration: 180, easing: Easing.out(Easing.cubic) };
const DISTANCE = 32;

/** For a page with others above it: counts those that are open, so that it can be an `UnderLayer` of them. */
export const CountPagesAbove = createContext<Dispatch<SetStateAction<number>> | undefined>(
  undefined,
);

/**
 * A page that opens over another one, and moves in from the side unless the phone asks for less motion. It takes touches
 * and typing from its first frame on.
 */
export function OpenedPage({ style, ...view }: ViewProps) {
  const { colors } = useAppTheme();
  const progress = useSharedValue(0);
  // The field of a screen that stays mounted below would keep the keyboard. Done before the page is drawn, because
  // then a field of its own may take the focus.
  useInsertionEffect(closeKeyboard, []);
  useLayoutEffect(() => progress.set(withTiming(1, timing)), [progress]);
  const count = use(CountPagesAbove);
  useLayoutEffect(() => {
    count?.((pages) => pages + 1);
    return () => count?.((pages) => pages - 1);
  }, [count]);
  const position = useAnimatedStyle(() => ({
    opacity: progress.get(),
    transform: [{ translateX: DISTANCE * (1 - progress.get()) }],
  }));
  return (
    <Animated.View
      {...view}
      style={[StyleSheet.absoluteFill, { backgroundColor: colors.bg }, style, position]}
    />
  );
}
