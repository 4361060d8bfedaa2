import { BottomSheetModalProvider } from '@gorhom/bottom-sheet';
import type { ReactNode } from 'react';

/**
 * Sheets opened below it are drawn above everything in it. Their content sees the contexts around
 * the host, not those around the caller, so each layer of screens has a host inside its providers.
 */
export function BottomSheetHost({ children }: { children: ReactNode }) {
  return <BottomSheetModalProvider>{children}</BottomSheetModalProvider>;
}
