import { createContext, type ReactNode, use } from 'react';
import { type EdgeInsets, useSafeAreaInsets } from 'react-native-safe-area-context';

const InsetsConsumed = createContext(false);

/**
 * `consumed`: a frame around these screens keeps clear of the display's top and sides. The bottom is left to each
 * screen, because lists run to the edge, behind the gesture bar.
 */
export function ScreenInsetsScope({
  consumed,
  children,
}: {
  consumed: boolean;
  children: ReactNode;
}) {
  return <InsetsConsumed value={consumed}>{children}</InsetsConsumed>;
}

export function useScreenInsets(): EdgeInsets {
  const insets = useSafeAreaInsets();
  return use(InsetsConsumed) ? { top: 0, right: 0, bottom: insets.bottom, left: 0 } : insets;
}
