import { GarageScopeProvider } from '@/garage/data/scope/GarageScopeContext';
import { scopeKey } from '@/garage/data/scope/garageScope';
import { useGarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { GarageScreenContent } from './GarageScreenContent';
import { GarageTabProvider } from './garageTabState';

/** The tab "Гараж". Its state is reset when another account or garage is shown. */
export function GarageScreen({ resetKey = 0 }: { resetKey?: number }) {
  const selection = useGarageScopeSelection();
  const { accountId, scope } = selection;
  return (
    <GarageScopeProvider scope={scope}>
      <GarageTabProvider key={`${accountId}:${scopeKey(scope)}`}>
        <GarageScreenContent resetKey={resetKey} selection={selection} />
      </GarageTabProvider>
    </GarageScopeProvider>
  );
}
