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
  /** The month on screen, counted without end in both directions. */
  month: number;
  width: number;
  height: number;
  onShift: (months: number) => void;
  renderMonth: (month: number) => ReactNode;
};

const spring = { mass: 0.5, damping: 50, stiffness: 200, overshootClamping: true };
const FAR_ENOUGH = 0.25;
const FAST_ENOUGH = 500;

/** Turns months by finger. Each keeps its own place on the strip, so that there is no end to come to. */
export function MonthPager({ month, width, height, onShift, renderMonth }: Props) {
  const [first] = useState(month);
  // The month to look at comes first, then those beside it.
  const hasNeighbours = useDeferredValue(true, false);
  // Both in months from the first one: where the strip is, and where it is or goes to rest.
  const place = useSharedValue(0);
  const target = useSharedValue(0);
  const grabbedAt = useSharedValue(0);

  const gesture = usePanGesture({
    activeOffsetX: [-12, 12],
    failOffsetY: [-12, 12],
    onActivate: () => {
      grabbedAt.set(place.get());
    },
    onUpdate: ({ translationX }) => {
      const pulled = grabbedAt.get() - translationX / width;
      place.set(Math.min(target.get() + 1, Math.max(target.get() - 1, pulled)));
    },
    onDeactivate: ({ translationX, velocityX, canceled }) => {
      // By the finger's own way: the strip may still be on its way from the swipe before.
      const pulled = canceled ? 0 : -translationX / width;
      const isThrown = Math.abs(velocityX) > FAST_ENOUGH && velocityX * pulled < 0;
      const step = isThrown || Math.abs(pulled) > FAR_ENOUGH ? Math.sign(pulled) : 0;
      target.set(target.get() + step);
      place.set(withSpring(target.get(), spring));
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
            place={place}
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
  place: SharedValue<number>;
  width: number;
  isShown: boolean;
  children: ReactNode;
};

/** Moves by itself: touches reach only what lies within the frame around it. */
function Page({ index, place, width, isShown, children }: PageProps) {
  const moved = useAnimatedStyle(() => ({
    transform: [{ translateX: (index - place.get()) * width }],
  }));
  return (
    <Animated.View aria-hidden={!isShown} style={[styles.page, { width }, moved]}>
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ page: { position: 'absolute', top: 0, bottom: 0, left: 0 } });
