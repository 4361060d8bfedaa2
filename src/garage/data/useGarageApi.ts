import { useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useAccountSession } from '@/core/session/useAccountSession';
import { createGarageApi } from './createGarageApi';
import type { GarageApi } from './GarageApi';
import { useGarageScope } from './scope/GarageScopeContext';
import { type GarageScope, scopeKey } from './scope/garageScope';
import { useSharedGarageLease } from './shared/SharedGarageLeaseContext';
import { captureSharedGarageLease } from './shared/sharedGarageAccess';
import { withSharedGarageErrors } from './shared/withSharedGarageErrors';

/** The client of the given garage, or of the one in force. */
export function useGarageApi(scope?: GarageScope): GarageApi {
  const current = useGarageScope();
  const cache = useQueryClient();
  const account = useAccountSession();
  const held = useSharedGarageLease();
  const chosen = scope ?? current;
  // A lease stands for the moment it was captured at: a later render must not take a newer one.
  return useMemo(() => {
    const api = createGarageApi(chosen, cache);
    if (chosen.kind === 'personal') return api;
    const key = scopeKey(chosen);
    const lease = held?.scopeKey === key ? held : captureSharedGarageLease(key, account);
    return withSharedGarageErrors(api, lease, cache);
  }, [chosen, cache, account, held]);
}
