import { createContext, type ReactNode, use } from 'react';
import { type EdgeInsets, useSafeAreaInsets } from 'react-native-safe-area-context';

const InsetsConsumed = createContext(false);

/** `consumed`: the frame around these screens begins below the status bar. */
export function ScreenInsetsScope({
  consumed,
  children,
}: {
  consumed: boolean;
  children: ReactNode;
}) {
  return <InsetsConsumed value={consumed}>{children}</InsetsConsumed>;
}

/**
 * How far a screen's content stays away from the display's edges. Lists run to the bottom edge, behind the gesture bar,
 * and end with that room below their last row. For the sides see `SideMargins`.
 */
export function useScreenInsets(): Pick<EdgeInsets, 'top' | 'bottom'> {
  const { top, bottom } = useSafeAreaInsets();
  return { top: use(InsetsConsumed) ? 0 : top, bottom };
}
