import type { PropsWithChildren } from 'react';
import Animated, { type SharedValue } from 'react-native-reanimated';
import { BackHandlerScope } from '@/ui/layout/BackHandlerScope';
import { usePageVisibility } from './usePageVisibility';

type Props = PropsWithChildren<{
  index: number;
  width: number;
  offset: SharedValue<number>;
  /** Shown and at rest. */
  isActive: boolean;
  /** The one that the user is at or on the way to. */
  isLogical: boolean;
}>;

export function TabPage({ index, width, offset, isActive, isLogical, children }: Props) {
  const visibility = usePageVisibility(index, width, offset);
  return (
    <Animated.View
      style={[{ width, pointerEvents: isActive ? 'auto' : 'none' }, visibility]}
      aria-hidden={!isActive}
    >
      <BackHandlerScope active={isLogical}>{children}</BackHandlerScope>
    </Animated.View>
  );
}
