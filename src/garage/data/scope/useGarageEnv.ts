import { useQuery } from '@tanstack/react-query';
import { useMemo, useSyncExternalStore } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { useAccountSession } from '@/core/session/useAccountSession';
import { useSettings } from '@/core/settings/settings';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import {
  captureSharedGarageLease,
  getSharedGarageAccessSnapshot,
  subscribeSharedGarageAccess,
} from '../team/sharedGarageAccess';
import { useGarageScope } from './GarageScopeContext';
import { type GarageEnv, personalGarageEnv, sharedGarageEnv } from './garageEnv';
import { type GarageScope, garageProfileKey, scopeKey } from './garageScope';

/** `groupId`: of this community instead of the active one, in one's own garage. A post's row passes its own. */
export function useGarageEnv(given?: GarageScope, groupId?: string | null): GarageEnv {
  const current = useGarageScope();
  const scope = given ?? current;
  const api = useGarageApi(scope);
  const adsForbidden = useAdsForbidden(scope);
  const { data: settings } = useSettings({ snapshot: true });
  const { activeGroupId, groups } = useActiveGroup();
  const { data: profile } = useQuery({
    queryKey: garageProfileKey(scopeKey(scope)),
    queryFn: async () => (await api.profile()) ?? null,
    enabled: scope.kind === 'shared',
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnMount: false,
  });

  // Rows and editors compare it by identity.
  return useMemo(() => {
    if (scope.kind === 'personal') {
      return personalGarageEnv(settings, activeGroupId, groups, groupId);
    }
    return sharedGarageEnv(scope, profile ?? undefined, settings, adsForbidden);
  }, [scope, settings, activeGroupId, groups, groupId, profile, adsForbidden]);
}

function useAdsForbidden(scope: GarageScope): boolean {
  const account = useAccountSession();
  const key = scopeKey(scope);
  return useSyncExternalStore(subscribeSharedGarageAccess, () => {
    if (scope.kind === 'personal') return false;
    return getSharedGarageAccessSnapshot(captureSharedGarageLease(key, account)).adsForbidden;
  });
}
