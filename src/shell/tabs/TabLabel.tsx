import { StyleSheet } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize } from '@/ui/tokens';

type Props = { title: string; tabIndex: number; activeIdx: SharedValue<number> };

export function TabLabel({ title, tabIndex, activeIdx }: Props) {
  const { ink, nav } = useTheme();
  const { accent } = ink;
  const { navText } = nav;
  const look = useAnimatedStyle(() =>
    activeIdx.get() === tabIndex
      ? { color: accent, fontFamily: FontFamily.semibold }
      : { color: navText, fontFamily: FontFamily.medium },
  );
  return (
    <Animated.Text
      style={[styles.label, look]}
      numberOfLines={1}
      adjustsFontSizeToFit
      minimumFontScale={0.75}
    >
      {title}
    </Animated.Text>
  );
}

const styles = StyleSheet.create({
  label: { fontSize: FontSize.md, flexShrink: 1 },
});
