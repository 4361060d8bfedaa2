import { type PropsWithChildren, useDeferredValue } from 'react';
import Animated, { type SharedValue } from 'react-native-reanimated';
import { BackHandlerScope } from '@/ui/layout/BackHandlerScope';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { usePageVisibility } from './usePageVisibility';

type Props = PropsWithChildren<{
  index: number;
  width: number;
  offset: SharedValue<number>;
  /** Shown and at rest. */
  isActive: boolean;
  /** The one that the user is at or on the way to. */
  isLogical: boolean;
  /** Its content is drawn from the first visit on. */
  isVisited: boolean;
}>;

export function TabPage({ index, width, offset, isActive, isLogical, isVisited, children }: Props) {
  const visibility = usePageVisibility(index, width, offset);
  // The strip moves at once, however long the content takes to draw, or its module to load.
  const isDrawn = useDeferredValue(isVisited);
  const content = isDrawn ? children : undefined;
  return (
    <Animated.View
      style={[{ width, pointerEvents: isActive ? 'auto' : 'none' }, visibility]}
      aria-hidden={!isActive}
    >
      <BackHandlerScope active={isLogical}>
        {isVisited && (content ?? <ListSkeleton />)}
      </BackHandlerScope>
    </Animated.View>
  );
}
