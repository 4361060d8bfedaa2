import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo, useState } from 'react';
import { KeepActiveGroup } from '@/core/community/activeGroup';
import { logFailure } from '@/core/errors/localLog';
import { useAccountSession } from '@/core/session/useAccountSession';
import { GarageScopeProvider } from '@/garage/data/scope/GarageScopeContext';
import { garageProfileKey, scopeKey } from '@/garage/data/scope/garageScope';
import { garageScopeGroups } from '@/garage/data/scope/garageScopeGroups';
import {
  type GarageScopeSelection,
  useGarageScopeSelection,
} from '@/garage/data/scope/useGarageScopeSelection';
import { type TeamAccess, useTeamAccess } from '@/garage/data/scope/useTeamAccess';
import { revokeSharedGarageScope } from '@/garage/data/team/revokeSharedGarageScope';
import { SharedGarageLeaseProvider } from '@/garage/data/team/SharedGarageLeaseContext';
import { captureSharedGarageLease } from '@/garage/data/team/sharedGarageAccess';
import { findTeamsWithDrafts } from '@/garage/data/team/sharedGarageDraftStorage';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { GarageAccessSheet } from './access/GarageAccessSheet';
import { GarageScreenContent } from './GarageScreenContent';
import { GarageSkeleton } from './GarageSkeleton';
import { GarageTabProvider } from './garageTabState';

/** The tab "Гараж". Its state is reset when another account or garage is shown. */
export function GarageScreen({ resetKey = 0 }: { resetKey?: number }) {
  const [isInUse, setIsInUse] = useState(false);
  return (
    <KeepActiveGroup isInUse={isInUse}>
      <Garage resetKey={resetKey} isInUse={isInUse} onUse={setIsInUse} />
    </KeepActiveGroup>
  );
}

type Props = { resetKey: number; isInUse: boolean; onUse: (isInUse: boolean) => void };

function Garage({ resetKey, isInUse, onUse }: Props) {
  const isTabActive = useTabNavigation().activeTabKey === 'garage';
  const teamAccess = useTeamAccess(isTabActive);
  const selection = useGarageScopeSelection(teamAccess, isInUse);
  const { lease, groups } = useGarageSharedAccess(selection, teamAccess, isTabActive);
  const { accountId, scope, awaitsTeam } = selection;
  return (
    <GarageScopeProvider scope={scope}>
      <SharedGarageLeaseProvider lease={lease}>
        {awaitsTeam ? (
          <GarageSkeleton />
        ) : (
          <GarageTabProvider key={`${accountId}:${scopeKey(scope)}`}>
            <GarageScreenContent resetKey={resetKey} selection={selection} onUse={onUse} />
          </GarageTabProvider>
        )}
        <GarageAccessSheet groups={groups} />
      </SharedGarageLeaseProvider>
    </GarageScopeProvider>
  );
}

/** The garages of the user's teams, and the right to work in the one on screen. */
function useGarageSharedAccess(
  { scope, goneReason }: GarageScopeSelection,
  { metadata }: TeamAccess,
  isTabActive: boolean,
) {
  const client = useQueryClient();
  const account = useAccountSession();
  const key = scopeKey(scope);
  const isShared = scope.kind === 'shared';
  // A lease stands for the moment it was captured at: a later render must not take a newer one.
  const lease = useMemo(
    () => (isShared ? captureSharedGarageLease(key, account) : null),
    [isShared, key, account],
  );
  const groups = garageScopeGroups([], metadata?.communities);

  useEffect(() => {
    if (lease && goneReason) revokeSharedGarageScope(lease, client, { reason: goneReason });
  }, [lease, goneReason, client]);

  // The access to other garages can have ended while the app was closed: what was written for them is still here.
  const open = metadata && groups.map(({ id }) => id).join(' ');
  useEffect(() => {
    if (open === undefined) return;
    findTeamsWithDrafts()
      .then((ids) => {
        for (const id of ids.filter((each) => !open.split(' ').includes(each))) {
          revokeSharedGarageScope(captureSharedGarageLease(id), client, { reason: 'focus' });
        }
      })
      .catch((error: Error) => logFailure('Garage: stored drafts not read:', error));
  }, [open, client]);

  useEffect(() => {
    if (!lease || !isTabActive) return;
    const queryKey = garageProfileKey(lease.scopeKey);
    void client.invalidateQueries({ queryKey, exact: true }, { cancelRefetch: false });
  }, [lease, isTabActive, client]);

  return { lease, groups };
}
