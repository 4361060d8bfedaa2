import { type ReactNode, useDeferredValue, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector, usePanGesture } from 'react-native-gesture-handler';
import Animated, {
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

type Props = {
  /** The month on screen, as `monthIndex` counts them. */
  month: number;
  width: number;
  height: number;
  onShift: (months: number) => void;
  renderMonth: (month: number) => ReactNode;
};

const spring = { mass: 0.5, damping: 50, stiffness: 200, overshootClamping: true };
const FAR_ENOUGH = 0.25;
const FAST_ENOUGH = 500;

/** Swipes between months, endlessly: each has its fixed position on a strip, and only three are rendered. */
export function MonthPager({ month, width, height, onShift, renderMonth }: Props) {
  const [first] = useState(month);
  // Renders the visible month first, then its neighbours.
  const hasNeighbours = useDeferredValue(true, false);
  // Both count months from the first one: where the strip is now, and where it will come to rest.
  const position = useSharedValue(0);
  const target = useSharedValue(0);
  const grabbedAt = useSharedValue(0);

  const gesture = usePanGesture({
    activeOffsetX: [-12, 12],
    failOffsetY: [-12, 12],
    onActivate: () => {
      grabbedAt.set(position.get());
    },
    onUpdate: ({ translationX }) => {
      const pulled = grabbedAt.get() - translationX / width;
      position.set(Math.min(target.get() + 1, Math.max(target.get() - 1, pulled)));
    },
    onDeactivate: ({ translationX, velocityX, canceled }) => {
      // Measured by the finger, not by the strip, which may still be moving from the swipe before.
      const pulled = canceled ? 0 : -translationX / width;
      const isThrown = Math.abs(velocityX) > FAST_ENOUGH && velocityX * pulled < 0;
      const step = isThrown || Math.abs(pulled) > FAR_ENOUGH ? Math.sign(pulled) : 0;
      target.set(target.get() + step);
      position.set(withSpring(target.get(), spring));
      if (step !== 0) scheduleOnRN(onShift, step);
    },
  });

  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <View style={{ width, height }}>
        {(hasNeighbours ? [month - 1, month, month + 1] : [month]).map((each) => (
          <Page
            key={each}
            index={each - first}
            position={position}
            width={width}
            isShown={each === month}
          >
            {renderMonth(each)}
          </Page>
        ))}
      </View>
    </GestureDetector>
  );
}

type PageProps = {
  index: number;
  position: SharedValue<number>;
  width: number;
  isShown: boolean;
  children: ReactNode;
};

/** Each page moves, not a strip around them: a strip would leave the parent's bounds and get no touches. */
function Page({ index, position, width, isShown, children }: PageProps) {
  const moved = useAnimatedStyle(() => ({
    transform: [{ translateX: (index - position.get()) * width }],
  }));
  return (
    <Animated.View aria-hidden={!isShown} style={[styles.page, { width }, moved]}>
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ page: { position: 'absolute', top: 0, bottom: 0, left: 0 } });
