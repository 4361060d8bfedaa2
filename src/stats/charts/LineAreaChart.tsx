/*
 * Turns daily series into a chart in which one day can be selected. The layout is computed from
 * the measured width, the font scale and the data, and the drawing, the press handling and the
 * tooltip all use it, so their coordinates agree. Taps and screen reader actions both end in
 * `choose`, which keeps the selection as a label; the index is looked up again on each render.
 */
import { useId, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector, useTapGesture } from 'react-native-gesture-handler';
import Svg, { Defs, Line, LinearGradient, Path, Stop } from 'react-native-svg';
import { scheduleOnRN } from 'react-native-worklets';
import { haptics } from '@/platform/haptics';
import { useFontScale } from '@/platform/screen/fontScale';
import { groupDigits } from '@/ui/format/formatNumber';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { formatReach } from '@/vk/formatReach';
import { ChartSelection } from './ChartSelection';
import {
  buildDots,
  buildPath,
  type ChartLayout,
  type ChartSeries,
  findNearestIndex,
  layOutChart,
} from './lineChart';

type Props = {
  /** Dates, one for each value of a series. */
  labels: readonly string[];
  /**
   * Values are matched to `labels` by index. Each `key` must be unique, since it also becomes part
   * of a gradient id.
   */
  series: readonly ChartSeries[];
  /**
   * Height at normal letter size; the real one follows the font scale.
   */
  height?: number;
  /** Also called when the press deselects the day. */
  onPointPress?: (index: number) => void;
};

/** A chart of daily values. A press selects the nearest day and shows its values, a second press deselects it. */
export function LineAreaChart({ labels, series, height: usualHeight = 200, onPointPress }: Props) {
  const fontScale = useFontScale();
  // 320 serves the first render, until `onLayout` reports the real width.
  const [width, setWidth] = useState(320);
  // A label, not an index: after a refetch the same index can be another day.
  const [chosen, setChosen] = useState<string>();
  // The row of dates takes 16 points times the font scale, so the extra height keeps the plot as
  // tall as before. At scale 1.5, 200 becomes 208 and the plot still ends at 172.
  const height = usualHeight + 16 * (fontScale - 1);
  const layout = layOutChart(labels.length, series, { width, height, fontScale });

  function choose(index: number) {
    haptics.selection();
    // The updater compares with the latest selection, so two quick presses on a day select and
    // deselect it even before a new render.
    setChosen((current) => (current === labels[index] ? undefined : labels[index]));
    onPointPress?.(index);
  }
  // A press beside the plot counts too: left of it the first day is nearest, right of it the last.
  const pressAt = (x: number) => choose(findNearestIndex(layout.xs, x));
  const tap = useTapGesture({
    onActivate: ({ x }) => {
      // Passes the call to the React Native thread, where React state can be set; gesture
      // callbacks may run on the UI thread.
      scheduleOnRN(pressAt, x);
    },
  });

  // Must stay below the hooks, which have to run on every render, with or without data.
  if (labels.length === 0 || series.length === 0) return null;
  // Also -1 when a refetch has removed the chosen day: the tooltip disappears, and it returns if
  // the label does.
  const index = chosen === undefined ? -1 : labels.indexOf(chosen);
  const describeDay = (day: number) =>
    [
      labels[day],
      ...series.map(({ label, data }) => `${label} ${groupDigits(data[day] ?? 0)}`),
    ].join(', ');
  return (
    <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <GestureDetector gesture={tap}>
        <View
          collapsable={false}
          accessible
          accessibilityRole="adjustable"
          accessibilityLabel={`График: ${series.map(({ label }) => label).join(', ')}`}
          aria-valuetext={index < 0 ? 'день не выбран' : describeDay(index)}
          accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
          onAccessibilityAction={({ nativeEvent }) => {
            // Without a selection the index is -1, so an increment starts at the first day and a
            // decrement finds no label and does nothing. At the last day an increment stops in the
            // same way.
            const next = nativeEvent.actionName === 'increment' ? index + 1 : index - 1;
            if (labels[next] !== undefined) choose(next);
          }}
          style={{ height }}
        >
          <Drawing layout={layout} labels={labels} series={series} />
        </View>
      </GestureDetector>
      {index >= 0 && (
        <ChartSelection index={index} label={labels[index] ?? ''} series={series} layout={layout} />
      )}
    </View>
  );
}

type DrawingProps = Pick<Props, 'labels' | 'series'> & { layout: ChartLayout };

/** Everything that doesn't depend on the selected day, so that a press doesn't redraw it. */
function Drawing({ layout, labels, series }: DrawingProps) {
  const { colors } = useAppTheme();
  const fontScale = useFontScale();
  // In the browser, gradient ids are global to the page.
  const id = useId().replace(/\W/g, '');
  const { left, right, top, bottom, xs, lines, marks, dates, dotRadius } = layout;
  // Narrower than the 30 points per font scale that the layout keeps between dates, so
  // neighbouring dates don't touch.
  const dateWidth = 28 * fontScale;
  // The texts are native views over the SVG. The mark for zero has a grid line but no text,
  // because `slice` drops the last mark.
  return (
    <>
      <Svg width={layout.width} height={layout.height} style={StyleSheet.absoluteFill}>
        {marks.map(({ y }) => (
          <Line key={y} x1={left} x2={right} y1={y} y2={y} stroke={colors.sep} strokeWidth={1} />
        ))}
        {series.map(({ key, color }, number) => {
          const points = lines[number] ?? [];
          const [first, last] = [points[0], points.at(-1)];
          // A curve needs two points, so a series with one value draws nothing.
          if (!first || !last || points.length < 2) return null;
          const curve = buildPath(points, { top, bottom });
          // The order is the painting order: the dots must come last to cover the line. The area
          // reuses the curve, drops from its last point to the bottom, runs back below the first
          // point and closes.
          return [
            <Defs key={`${key}-fill`}>
              <LinearGradient id={`${id}${key}`} x1="0" y1="0" x2="0" y2="1">
                <Stop offset="0" stopColor={color} stopOpacity={0.25} />
                <Stop offset="1" stopColor={color} stopOpacity={0.02} />
              </LinearGradient>
            </Defs>,
            <Path
              key={`${key}-area`}
              d={`${curve}L${last.x},${bottom}L${first.x},${bottom}Z`}
              fill={`url(#${id}${key})`}
            />,
            <Path
              key={`${key}-line`}
              d={curve}
              fill="none"
              stroke={color}
              strokeWidth={2}
              strokeLinecap="round"
              strokeLinejoin="round"
            />,
            <Path
              key={`${key}-dots`}
              d={buildDots(points, dotRadius)}
              fill="#fff"
              stroke={color}
              strokeWidth={dotRadius / 2}
            />,
          ];
        })}
      </Svg>
      {marks.slice(0, -1).map(({ value, y }) => (
        <AppText
          key={y}
          tone="sub"
          numberOfLines={1}
          style={[styles.small, styles.mark, { width: 44 * fontScale, top: y - 7 * fontScale }]}
        >
          {value < 1_000_000 ? groupDigits(value) : formatReach(value)}
        </AppText>
      ))}
      {dates.map((index) => (
        <AppText
          key={index}
          tone="sub"
          numberOfLines={1}
          style={[
            styles.small,
            styles.date,
            { width: dateWidth, left: (xs[index] ?? 0) - dateWidth / 2, top: bottom + 6 },
          ]}
        >
          {labels[index]}
        </AppText>
      ))}
    </>
  );
}

/**
 * Every text is placed absolutely with the coordinates of the layout. A line is 14 high, which is
 * why a mark is moved up by 7 times the font scale to centre it on its grid line.
 */
const styles = StyleSheet.create({
  small: { position: 'absolute', fontSize: 10, lineHeight: 14 },
  mark: { left: 0, textAlign: 'right' },
  date: { textAlign: 'center' },
});
