import { createContext, type ReactNode, use } from 'react';
import { type EdgeInsets, useSafeAreaInsets } from 'react-native-safe-area-context';

const InsetsConsumed = createContext(false);
const noInsets: EdgeInsets = { top: 0, right: 0, bottom: 0, left: 0 };

/** `consumed`: a frame around these screens has the padding for the display's edges already. */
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
  return use(InsetsConsumed) ? noInsets : insets;
}
