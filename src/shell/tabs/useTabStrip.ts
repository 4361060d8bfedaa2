import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import {
  cancelAnimation,
  Easing,
  useSharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { logInfo } from '@/core/errors/localLog';
import { ROUTES, type TabKey } from '@/navigation/routes';
import { hapticLight } from '@/platform/haptics';
import { settle, startSwitch, stepBack, stripAt, swipeTarget, type TabStrip } from './tabStrip';

const pressTiming = { duration: 250, easing: Easing.bezier(0.25, 0.1, 0.25, 1) };
const swipeSpring = { mass: 0.5, damping: 50, stiffness: 200, overshootClamping: true };

const indexOf = (key: TabKey) => ROUTES.findIndex((route) => route.key === key);

/** Moves the strip of tab pages, `width` points each, by finger, by press and by the back button. */
export function useTabStrip(initialTab: TabKey, width: number) {
  const [strip, setStrip] = useState(() => stripAt(indexOf(initialTab)));
  const latest = useRef(strip);
  const [garageResets, setGarageResets] = useState(0);
  const [isSwipeEnabled, setSwipeEnabled] = useState(true);
  const target = useSharedValue(strip.logical);
  const offset = useSharedValue(-strip.logical * width);
  const grabbedAt = useSharedValue(0);

  function update(next: TabStrip) {
    const isChanged = next !== latest.current;
    latest.current = next;
    setStrip(next);
    return isChanged;
  }

  function place(index: number) {
    target.set(index);
    offset.set(-index * width);
  }

  function comeToRest(index: number, cause: 'tap' | 'swipe') {
    if (!update(settle(latest.current, index))) return;
    logInfo(`${cause} → tab ${ROUTES[index]?.key}`);
    if (cause === 'swipe') hapticLight();
  }

  function letGo(from: number, to: number) {
    update(startSwitch(latest.current, to, from));
  }

  function pressTab(index: number) {
    if (index === latest.current.logical) {
      if (ROUTES[index]?.key === 'garage') setGarageResets((count) => count + 1);
      return;
    }
    update(startSwitch(latest.current, index));
    target.set(index);
    offset.set(
      withTiming(-index * width, pressTiming, (isAtRest) => {
        if (isAtRest) scheduleOnRN(comeToRest, index, 'tap');
      }),
    );
  }

  function goToTab(key: TabKey) {
    const index = indexOf(key);
    if (index >= 0) pressTab(index);
  }

  /** False when there is no tab to go back to. */
  function goBack() {
    if (!update(stepBack(latest.current))) return false;
    place(latest.current.logical);
    return true;
  }

  // Of the older kind: that alone gives way on a phone where a row of chips scrolls or a text is being selected.
  const gesture = Gesture.Pan()
    .enabled(isSwipeEnabled)
    .activeOffsetX([-20, 20])
    .failOffsetY([-10, 10])
    .onStart(() => {
      'worklet';
      grabbedAt.set(offset.get() + target.get() * width);
    })
    .onUpdate((event) => {
      'worklet';
      const pulled = -target.get() * width + grabbedAt.get() + event.translationX;
      offset.set(Math.min(0, Math.max(-(ROUTES.length - 1) * width, pulled)));
    })
    .onEnd((event, isLetGo) => {
      'worklet';
      const from = target.get();
      const base = -from * width;
      const pulled = Math.min(0, Math.max(-(ROUTES.length - 1) * width, base + event.translationX));
      const to = swipeTarget({
        index: from,
        displacement: isLetGo ? pulled - base : 0,
        velocity: event.velocityX,
        width,
        tabCount: ROUTES.length,
      });
      target.set(to);
      scheduleOnRN(letGo, from, to);
      offset.set(
        withSpring(-to * width, { ...swipeSpring, velocity: event.velocityX }, (isAtRest) => {
          if (isAtRest) scheduleOnRN(comeToRest, to, 'swipe');
        }),
      );
    });

  const placeForWidth = useEffectEvent(() => {
    const { logical } = latest.current;
    place(logical);
    update(settle(latest.current, logical));
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new width moves every page
  useLayoutEffect(() => placeForWidth(), [width]);
  useLayoutEffect(() => () => cancelAnimation(offset), [offset]);

  return {
    activeTab: ROUTES[strip.committed]?.key ?? 'home',
    /** The tab the user is at or on the way to: it answers the back button. */
    logicalTab: ROUTES[strip.logical]?.key ?? 'home',
    getLogicalTab: (): TabKey => ROUTES[latest.current.logical]?.key ?? 'home',
    garageResets,
    setSwipeEnabled,
    goToTab,
    pressTab,
    goBack,
    gesture,
    offset,
    target,
  };
}
