import { View, type ViewStyle } from 'react-native';

const PINK = '#e11d48';

type Part = ViewStyle & { box: [left: number, top: number, width: number, height: number] };

/** On a canvas of 18 by 18 points. */
const parts: Part[] = [
  { box: [3, 3, 2, 12] },
  { box: [4, 2, 4, 2] },
  {
    box: [7.4, 2, 6.4, 9.2],
    backgroundColor: undefined,
    borderWidth: 2,
    borderLeftWidth: 0,
    borderTopRightRadius: 4.6,
    borderBottomRightRadius: 4.6,
  },
  {
    box: [7, 11.6, 8.6, 2],
    borderRadius: 1,
    backgroundColor: PINK,
    transform: [{ rotate: '46.2deg' }],
  },
  { box: [2.5, 13.5, 3, 3], borderRadius: 1.5 },
  { box: [2.5, 1.5, 3, 3], borderRadius: 1.5 },
  { box: [5.9, 8.7, 3, 3], borderRadius: 1.5 },
  { box: [11.1, 12.5, 5, 5], borderRadius: 2.5, backgroundColor: PINK },
];

/**
 * The logo: an R with a pink leg, for a dark background. The tab bar shows it, so it is drawn without the SVG library,
 * which would delay the app's start.
 */
export function RazudeMonogram({ size }: { size: number }) {
  const scale = (value: unknown) => (typeof value === 'number' ? (value * size) / 18 : value);
  return (
    <View style={{ width: size, height: size }}>
      {parts.map(({ box, ...look }) => {
        const [left, top, width, height] = box.map((value) => (value * size) / 18);
        const scaled = Object.fromEntries(
          Object.entries(look).map(([key, value]) => [key, scale(value)]),
        );
        return (
          <View
            key={box.join()}
            style={{
              position: 'absolute',
              ...{ left, top, width, height },
              backgroundColor: '#ffffff',
              borderColor: '#ffffff',
              ...scaled,
            }}
          />
        );
      })}
    </View>
  );
}
