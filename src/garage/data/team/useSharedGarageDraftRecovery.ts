import { useLayoutEffect, useRef } from 'react';
import { useGarageScope } from '../scope/GarageScopeContext';
import { useSharedGarageLease } from './SharedGarageLeaseContext';
import { registerSharedGarageDraft, type SharedGarageDraftHandle } from './sharedGarageDrafts';

/** Lets the editor's own text survive the end of access to a team's garage. */
export function useSharedGarageDraftRecovery(
  getOwnText: SharedGarageDraftHandle['getOwnText'],
  clear?: SharedGarageDraftHandle['clear'],
): void {
  const contextLease = useSharedGarageLease();
  const lease = useGarageScope().kind === 'shared' ? contextLease : null;
  const latest = useRef({ getOwnText, clear });
  useLayoutEffect(() => {
    latest.current = { getOwnText, clear };
  });
  useLayoutEffect(() => {
    if (!lease) return;
    return registerSharedGarageDraft(lease, {
      getOwnText: () => latest.current.getOwnText(),
      clear: () => latest.current.clear?.(),
    });
  }, [lease]);
}
