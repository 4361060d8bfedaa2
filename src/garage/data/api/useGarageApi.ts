import { useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useAccountSession } from '@/core/session/useAccountSession';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { type GarageScope, scopeKey } from '@/garage/data/scope/garageScope';
import { useSharedGarageLease } from '@/garage/data/team/SharedGarageLeaseContext';
import { captureSharedGarageLease } from '@/garage/data/team/sharedGarageAccess';
import { withSharedGarageErrors } from '@/garage/data/team/withSharedGarageErrors';
import { createGarageApi } from './createGarageApi';
import type { GarageApi } from './GarageApi';

/** The client of the given garage, or of the one that the screen shows. */
export function useGarageApi(scope?: GarageScope): GarageApi {
  const current = useGarageScope();
  const cache = useQueryClient();
  const account = useAccountSession();
  const contextLease = useSharedGarageLease();
  const effectiveScope = scope ?? current;
  // A lease stands for the moment it was captured at: a later render must not take a newer one.
  return useMemo(() => {
    const api = createGarageApi(effectiveScope, cache);
    if (effectiveScope.kind === 'personal') return api;
    const key = scopeKey(effectiveScope);
    const lease =
      contextLease?.scopeKey === key ? contextLease : captureSharedGarageLease(key, account);
    return withSharedGarageErrors(api, lease, cache);
  }, [effectiveScope, cache, account, contextLease]);
}
