import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import {
  cancelAnimation,
  Easing,
  useSharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { atWork } from '@/core/community/atWork';
import { logInfo } from '@/core/errors/localLog';
import { ROUTES, type TabKey } from '@/navigation/routes';
import { hapticLight } from '@/platform/haptics';
import {
  commitTab,
  createTabStrip,
  findSwipeTarget,
  startSwitch,
  stepBack,
  type TabStrip,
} from './tabStrip';

const pressTiming = { duration: 250, easing: Easing.bezier(0.25, 0.1, 0.25, 1) };
const swipeSpring = { mass: 0.5, damping: 50, stiffness: 200, overshootClamping: true };

const findTabIndex = (key: TabKey) => ROUTES.findIndex((route) => route.key === key);

/** Moves the strip of tab pages, `width` points each, by finger, by press and by the back button. */
export function useTabStrip(initialTab: TabKey, width: number) {
  const [strip, setStrip] = useState(() => createTabStrip(findTabIndex(initialTab)));
  const latest = useRef(strip);
  const [visited, setVisited] = useState<ReadonlySet<number>>(() => new Set([strip.logical]));
  const [garageResets, setGarageResets] = useState(0);
  const [isSwipeEnabled, setSwipeEnabled] = useState(true);
  const target = useSharedValue(strip.logical);
  const offset = useSharedValue(-strip.logical * width);
  const grabbedAt = useSharedValue(0);
  /** The tab that a swipe has uncovered last. */
  const pulledIn = useSharedValue(strip.logical);

  function update(next: TabStrip) {
    const isChanged = next !== latest.current;
    // The page that is left stays mounted, and its field would keep the keyboard.
    if (next.logical !== latest.current.logical) Keyboard.dismiss();
    latest.current = next;
    setStrip(next);
    return isChanged;
  }

  const visit = (index: number) =>
    setVisited((before) => (before.has(index) ? before : new Set([...before, index])));

  function jumpTo(index: number) {
    target.set(index);
    offset.set(-index * width);
  }

  function onRest(index: number, cause: 'tap' | 'swipe') {
    if (!update(commitTab(latest.current, index))) return;
    logInfo(`${cause} → tab ${ROUTES[index]?.key}`);
    if (cause === 'swipe') hapticLight();
  }

  function releaseSwipe(from: number, to: number) {
    if (to !== from) atWork.fire(false);
    update(startSwitch(latest.current, to, from));
    visit(to);
  }

  /** `isLink`: the user goes on there with what he has begun here. */
  function pressTab(index: number, isLink = false) {
    if (index === latest.current.logical) {
      if (ROUTES[index]?.key === 'garage') setGarageResets((count) => count + 1);
      return;
    }
    if (!isLink) atWork.fire(false);
    update(startSwitch(latest.current, index));
    visit(index);
    target.set(index);
    offset.set(
      withTiming(-index * width, pressTiming, (isAtRest) => {
        if (isAtRest) scheduleOnRN(onRest, index, 'tap');
      }),
    );
  }

  function goToTab(key: TabKey) {
    const index = findTabIndex(key);
    if (index >= 0) pressTab(index, true);
  }

  /** False when there is no tab to go back to. */
  function goBack() {
    if (!update(stepBack(latest.current))) return false;
    jumpTo(latest.current.logical);
    return true;
  }

  // The older gesture API on purpose: on a phone only that yields to a scrolling row of chips and to text
  // selection.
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
      const shift = grabbedAt.get() + event.translationX;
      const pulled = -target.get() * width + shift;
      offset.set(Math.min(0, Math.max(-(ROUTES.length - 1) * width, pulled)));
      const neighbour = target.get() - Math.sign(shift);
      if (neighbour === pulledIn.get()) return;
      pulledIn.set(neighbour);
      scheduleOnRN(visit, neighbour);
    })
    .onEnd((event, isLetGo) => {
      'worklet';
      const from = target.get();
      const base = -from * width;
      const pulled = Math.min(0, Math.max(-(ROUTES.length - 1) * width, base + event.translationX));
      const to = findSwipeTarget({
        index: from,
        displacement: isLetGo ? pulled - base : 0,
        velocity: event.velocityX,
        width,
        tabCount: ROUTES.length,
      });
      target.set(to);
      scheduleOnRN(releaseSwipe, from, to);
      offset.set(
        withSpring(-to * width, { ...swipeSpring, velocity: event.velocityX }, (isAtRest) => {
          if (isAtRest) scheduleOnRN(onRest, to, 'swipe');
        }),
      );
    });

  const keepPosition = useEffectEvent(() => {
    const { logical } = latest.current;
    jumpTo(logical);
    update(commitTab(latest.current, logical));
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new width moves every page
  useLayoutEffect(() => keepPosition(), [width]);
  useLayoutEffect(() => () => cancelAnimation(offset), [offset]);

  return {
    activeTab: ROUTES[strip.committed]?.key ?? 'home',
    /** The tab the user is at or on the way to: it answers the back button. */
    logicalTab: ROUTES[strip.logical]?.key ?? 'home',
    getLogicalTab: (): TabKey => ROUTES[latest.current.logical]?.key ?? 'home',
    /** The tabs that the user has seen since the start. */
    visited,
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
