import { createContext, type ReactNode, useContext } from 'react';
import type { SharedGarageLease } from './sharedGarageLease';

const SharedGarageLeaseContext = createContext<SharedGarageLease | null>(null);

export function SharedGarageLeaseProvider({
  lease,
  children,
}: {
  lease: SharedGarageLease | null;
  children: ReactNode;
}) {
  return (
    <SharedGarageLeaseContext.Provider value={lease}>{children}</SharedGarageLeaseContext.Provider>
  );
}

export function useSharedGarageLease(): SharedGarageLease | null {
  return useContext(SharedGarageLeaseContext);
}
