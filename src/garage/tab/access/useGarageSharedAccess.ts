import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';
import { useAccountSession } from '@/core/session/useAccountSession';
import { scopeKey } from '@/garage/data/scope/garageScope';
import { garageScopeGroups } from '@/garage/data/scope/garageScopeGroups';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import type { TeamAccess } from '@/garage/data/scope/useTeamAccess';
import { revokeSharedGarageScope } from '@/garage/data/team/revokeSharedGarageScope';
import { captureSharedGarageLease } from '@/garage/data/team/sharedGarageAccess';
import { findTeamsWithDrafts } from '@/garage/data/team/sharedGarageDraftStorage';
import { useSharedGarageNotices } from './useSharedGarageNotices';

/** The right to work in the team's garage on screen, and what the user is told when it ends. */
export function useGarageSharedAccess(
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
  const notices = useSharedGarageNotices(lease, groups);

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
      .catch((error: Error) => console.warn('Garage: stored drafts not read:', error.message));
  }, [open, client]);

  useEffect(() => {
    if (!lease || !isTabActive) return;
    const queryKey = ['garage-profile', lease.scopeKey];
    void client.invalidateQueries({ queryKey, exact: true }, { cancelRefetch: false });
  }, [lease, isTabActive, client]);

  return { lease, ...notices };
}
