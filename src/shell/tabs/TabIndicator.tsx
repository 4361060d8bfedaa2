import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { ROUTES } from '@/navigation/routes';
import { useTheme } from '@/ui/ThemeProvider';

type Props = { offset: SharedValue<number>; tabWidth: number };

/** Follows the strip, so it stays under the finger and rests under its tab. */
export function TabIndicator({ offset, tabWidth }: Props) {
  const { fills, navbarStyle } = useTheme();
  const position = useAnimatedStyle(() => ({
    transform: [{ translateX: -offset.get() / ROUTES.length }],
  }));
  const accent = fills.edge;
  const shape = {
    underline: [styles.underline, { backgroundColor: accent }],
    glass: [
      styles.inset,
      styles.glass,
      { borderColor: `${accent}30`, backgroundColor: `${accent}1A` },
    ],
    pill: [styles.inset, styles.pill, { backgroundColor: `${accent}30` }],
  }[navbarStyle];

  return (
    <Animated.View style={[styles.tab, { width: tabWidth }, position]}>
      <View style={shape} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  tab: { position: 'absolute', top: 0, bottom: 0, left: 0 },
  underline: { position: 'absolute', bottom: 0, left: 0, right: 0, height: 2 },
  inset: { position: 'absolute', top: 6, bottom: 6, left: 4, right: 4 },
  glass: { borderRadius: 8, borderWidth: 1 },
  pill: { borderRadius: 20 },
});
