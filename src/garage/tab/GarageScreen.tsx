import { useState } from 'react';
import { GarageScopeProvider } from '@/garage/data/scope/GarageScopeContext';
import { scopeKey } from '@/garage/data/scope/garageScope';
import { useGarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { useTeamAccess } from '@/garage/data/scope/useTeamAccess';
import { SharedGarageLeaseProvider } from '@/garage/data/team/SharedGarageLeaseContext';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { ActiveGroupPage } from '@/ui/layout/ActiveGroupPage';
import { GarageAccessSheet } from './access/GarageAccessSheet';
import { useGarageSharedAccess } from './access/useGarageSharedAccess';
import { GarageScreenContent } from './GarageScreenContent';
import { GarageSkeleton } from './GarageSkeleton';
import { GarageTabProvider } from './garageTabState';

/** The tab "Гараж". Its state is reset when another account or garage is shown. */
export function GarageScreen({ resetKey = 0 }: { resetKey?: number }) {
  const [isInUse, setIsInUse] = useState(false);
  return (
    <ActiveGroupPage isInUse={isInUse}>
      <Garage resetKey={resetKey} isInUse={isInUse} onUse={setIsInUse} />
    </ActiveGroupPage>
  );
}

type Props = { resetKey: number; isInUse: boolean; onUse: (isInUse: boolean) => void };

function Garage({ resetKey, isInUse, onUse }: Props) {
  const isTabActive = useTabNavigation().activeTabKey === 'garage';
  const teamAccess = useTeamAccess(isTabActive);
  const selection = useGarageScopeSelection(teamAccess, isInUse);
  const { lease, ...notices } = useGarageSharedAccess(selection, teamAccess, isTabActive);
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
        <GarageAccessSheet {...notices} />
      </SharedGarageLeaseProvider>
    </GarageScopeProvider>
  );
}
