import type { PropsWithChildren } from 'react';
import Animated, { type SharedValue } from 'react-native-reanimated';
import { BackHandlerScope } from '@/ui/layout/BackHandlerScope';
import { usePageVisibility } from './usePageVisibility';

type Props = PropsWithChildren<{
  index: number;
  width: number;
  offset: SharedValue<number>;
  isActive: boolean;
}>;

export function TabPage({ index, width, offset, isActive, children }: Props) {
  const visibility = usePageVisibility(index, width, offset);
  return (
    <Animated.View
      style={[{ width, pointerEvents: isActive ? 'auto' : 'none' }, visibility]}
      aria-hidden={!isActive}
    >
      <BackHandlerScope active={isActive}>{children}</BackHandlerScope>
    </Animated.View>
  );
}
