/*
 * Draws the selection on top of a chart whose geometry is already computed. `index` picks the same
 * day from the lines of the layout and from the data of each series. An SVG layer of the chart's
 * size holds the line and the dots, and a separate box holds the figures. Neither takes touches,
 * so presses still reach the chart underneath.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Line } from 'react-native-svg';
import { useFontScale } from '@/platform/screen/fontScale';
import { groupDigits } from '@/ui/format/formatNumber';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, Radius, Spacing } from '@/ui/tokens';
import type { ChartLayout, ChartSeries } from './lineChart';

type Props = {
  /**
   * Position of the day in the data, zero or more; the caller leaves this component out when no
   * day is selected.
   */
  index: number;
  label: string;
  /**
   * In the same order as `layout.lines`, since a series finds its points by position.
   */
  series: readonly ChartSeries[];
  layout: ChartLayout;
};

/** The selected day: a dashed line and dots over the chart, and a tooltip with its values. */
export function ChartSelection({ index, label, series, layout }: Props) {
  const { colors, colorScheme } = useAppTheme();
  const fontScale = useFontScale();
  const { width, height, lines, top, bottom } = layout;
  // The first series is enough, because x depends only on the index. Without a point there the
  // line is left out and the tooltip moves to the left edge.
  const x = lines[0]?.[index]?.x ?? 0;
  const boxWidth = 160 * fontScale;
  // Centred on the day, but 8 points away from the edges. With a width of 320 and a box of 160, x
  // = 50 gives 8 instead of -30, and x = 308 gives 152 instead of 228. In a chart too narrow for
  // both margins, the right one wins.
  const left = Math.min(Math.max(8, x - boxWidth / 2), width - boxWidth - 8);
  const box = {
    backgroundColor: colorScheme === 'dark' ? colors.g2 : '#fff',
    borderColor: colors.sep,
  };
  // With large letters the tooltip would cover the whole chart, so it stands below it.
  const isOverChart = fontScale <= 1.2;
  return (
    <>
      <View style={styles.layer}>
        <Svg width={width} height={height}>
          {lines[0]?.[index] && (
            <Line
              x1={x}
              x2={x}
              y1={top}
              y2={bottom}
              stroke={colors.dim}
              strokeWidth={1}
              strokeDasharray="4 3"
            />
          )}
          {series.map(({ key, color }, number) => {
            const points = lines[number] ?? [];
            const point = points[index];
            // A series with a single value has no curve in the chart, so it gets no dot here
            // either.
            if (!point || points.length < 2) return null;
            return (
              <Circle
                key={key}
                cx={point.x}
                cy={point.y}
                r={5}
                fill={color}
                stroke={color}
                strokeWidth={2}
              />
            );
          })}
        </Svg>
      </View>
      {/* Screen readers get these figures from the chart's `aria-valuetext`. */}
      <View
        aria-hidden
        importantForAccessibility="no-hide-descendants"
        style={[styles.box, box, isOverChart && [styles.overChart, { width: boxWidth, left }]]}
      >
        <AppText variant="tiny" weight="semibold">
          {label}
        </AppText>
        {series.map(({ key, label: name, color, data }) => (
          <View key={key} style={styles.row}>
            <View style={[styles.dot, { backgroundColor: color }]} />
            <AppText style={[styles.small, styles.value]}>{groupDigits(data[index] ?? 0)}</AppText>
            {name !== '' && (
              <AppText tone="sub" numberOfLines={1} style={[styles.small, styles.name]}>
                {name}
              </AppText>
            )}
          </View>
        ))}
      </View>
    </>
  );
}

/**
 * `box` stays in the layout flow unless `overChart` is added, so with large letters it makes the
 * surrounding view taller.
 */
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  box: {
    pointerEvents: 'none',
    gap: 2,
    paddingHorizontal: Spacing.sm,
    paddingVertical: 6,
    borderWidth: 1,
    borderRadius: Radius.sm,
    boxShadow: '0 2px 8px rgba(0,0,0,0.15)',
  },
  overChart: { position: 'absolute', top: 0 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  small: { fontSize: 10, lineHeight: 14 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  value: { fontFamily: FontFamily.mono },
  name: { flex: 1 },
});
