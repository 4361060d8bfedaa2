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
