import type { QueryClient } from '@tanstack/react-query';
import { getSessionCache } from '@/core/cache/sessionCache';
import { type GarageScope, PERSONAL_SCOPE } from '@/garage/data/scope/garageScope';
import type { GarageApi } from './GarageApi';
import { personalGarageApi } from './personalGarageApi';
import { sharedGarageApi } from './sharedGarageApi';
import { withValidatedReplies } from './withValidatedReplies';

/** The bare client of a garage. Screens take `useGarageApi`, which adds the access checks of a team's. */
export function createGarageApi(
  scope: GarageScope = PERSONAL_SCOPE,
  cache: QueryClient = getSessionCache().queryClient,
): GarageApi {
  return withValidatedReplies(
    scope.kind === 'personal' ? personalGarageApi(cache) : sharedGarageApi(scope),
  );
}
