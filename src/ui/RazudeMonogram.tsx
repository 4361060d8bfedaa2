import Svg, { Circle, Path } from 'react-native-svg';

/** The logo: an R with a pink leg, for a dark background. */
export function RazudeMonogram({ size }: { size: number }) {
  return (
    <Svg width={size} height={size} viewBox="0 0 18 18" fill="none">
      <Path
        d="M4 15V3h5.2a3.6 3.6 0 0 1 0 7.2H7.4"
        stroke="#ffffff"
        strokeWidth={2}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      <Path d="M9 10.2 13.6 15" stroke="#e11d48" strokeWidth={2} strokeLinecap="round" />
      <Circle cx={4} cy={15} r={1.5} fill="#ffffff" />
      <Circle cx={4} cy={3} r={1.5} fill="#ffffff" />
      <Circle cx={7.4} cy={10.2} r={1.5} fill="#ffffff" />
      <Circle cx={13.6} cy={15} r={2.5} fill="#e11d48" />
    </Svg>
  );
}
