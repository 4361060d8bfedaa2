import { BottomSheetModalProvider } from '@gorhom/bottom-sheet';
import type { ReactNode } from 'react';

/**
 * Renders the sheets that its children open, above all of them. A sheet's content gets the React contexts of this host,
 * not those of the component that opens it, so each overlay has a host inside its own providers.
 */
export function BottomSheetHost({ children }: { children: ReactNode }) {
  return <BottomSheetModalProvider>{children}</BottomSheetModalProvider>;
}
