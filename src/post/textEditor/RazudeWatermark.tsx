import Svg, { Circle, Path, Text } from 'react-native-svg';

type Props = { width?: number; height?: number; color: string };

/** The product's name with the R of its logo. */
export function RazudeWatermark({ width = 120, height = 36, color }: Props) {
  return (
    <Svg width={width} height={height} viewBox="0 0 120 36" fill="none">
      <Path
        d="M6 29V6h9a7 7 0 0 1 0 14h-4M13.5 20l9 9"
        stroke={color}
        strokeWidth={2.5}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      <Circle cx={6} cy={29} r={1.5} fill={color} />
      <Circle cx={6} cy={6} r={1.5} fill={color} />
      <Circle cx={11} cy={20} r={1.5} fill={color} />
      <Circle cx={22.5} cy={29} r={2.5} fill={color} />
      <Text
        x={33}
        y={27}
        fill={color}
        fontSize={26}
        fontWeight="600"
        fontFamily="PlusJakartaSans-SemiBold, sans-serif"
      >
        azude
      </Text>
    </Svg>
  );
}
