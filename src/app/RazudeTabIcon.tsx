import { StyleSheet } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import Svg, { Circle, Path } from 'react-native-svg';

type Props = { tabIndex: number; activeIdx: SharedValue<number> };

/** The logo tile: an R whose leg is rose. */
export function RazudeTabIcon({ tabIndex, activeIdx }: Props) {
  const opacity = useAnimatedStyle(() => ({ opacity: activeIdx.get() === tabIndex ? 1 : 0.5 }));
  return (
    <Animated.View style={[styles.tile, opacity]}>
      <Svg width={18} height={18} viewBox="0 0 18 18" fill="none">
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
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  tile: {
    width: 28,
    height: 28,
    borderRadius: 7,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.12)',
    backgroundColor: '#1C1C2E',
    alignItems: 'center',
    justifyContent: 'center',
  },
});
