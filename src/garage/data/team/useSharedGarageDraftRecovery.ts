import { useLayoutEffect, useRef } from 'react';
import { useGarageScope } from '../scope/GarageScopeContext';
import { useSharedGarageLease } from './SharedGarageLeaseContext';
import { registerSharedGarageDraft, type SharedGarageDraftHandle } from './sharedGarageDrafts';

/** Lets the text of the open editor survive the end of access to a team's garage. */
export function useSharedGarageDraftRecovery(handle: SharedGarageDraftHandle): void {
  const contextLease = useSharedGarageLease();
  const lease = useGarageScope().kind === 'shared' ? contextLease : null;
  const latest = useRef(handle);
  useLayoutEffect(() => {
    latest.current = handle;
  });
  useLayoutEffect(() => {
    if (!lease) return;
    return registerSharedGarageDraft(lease, {
      getOwnText: () => latest.current.getOwnText(),
      getId: () => latest.current.getId?.() ?? '',
    });
  }, [lease]);
}
