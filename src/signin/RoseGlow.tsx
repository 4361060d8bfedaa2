/*
 * Paints a radial gradient over the upper part of its parent, hidden from screen readers and
 * letting touches through.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Defs, RadialGradient, Rect, Stop } from 'react-native-svg';
import { useAppTheme } from '@/ui/ThemeProvider';

/** A faint glow in the accent colour behind the logo. */
export function RoseGlow() {
  const { colors, colorScheme } = useAppTheme();
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.glow}>
      <Svg width="100%" height="100%">
        <Defs>
          <RadialGradient id="glow" cx="50%" cy="0%" rx="90%" ry="100%">
            <Stop
              offset="0"
              stopColor={colors.accent}
              stopOpacity={colorScheme === 'dark' ? 0.22 : 0.12}
            />
            <Stop offset="1" stopColor={colors.accent} stopOpacity={0} />
          </RadialGradient>
        </Defs>
        <Rect width="100%" height="100%" fill="url(#glow)" />
      </Svg>
    </View>
  );
}

/**
 * absoluteFill sets all four edges to 0, so bottom has to come after it: 45% leaves the glow the
 * top 55%, and the gradient has faded to nothing at that lower edge.
 */
const styles = StyleSheet.create({
  glow: { ...StyleSheet.absoluteFill, bottom: '45%', pointerEvents: 'none' },
});
