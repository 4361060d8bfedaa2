/*
 * Draws the slices as filled SVG paths, which `buildPieArcs` computes for a square with sides of
 * `size`; the labels serve as React keys and must differ.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { buildPieArcs, type PieSlice } from './pie';

/** Hidden from screen readers: the rows beside it have the same figures. */
export function PieChart({ slices, size = 200 }: { slices: readonly PieSlice[]; size?: number }) {
  const arcs = buildPieArcs(slices, size);
  // Without arcs no empty square is left in the layout.
  if (arcs.length === 0) return null;
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.centred}>
      <Svg width={size} height={size}>
        {arcs.map(({ label, color, path }) => (
          <Path key={label} d={path} fill={color} />
        ))}
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({ centred: { alignItems: 'center' } });
