import type { QueryClient } from '@tanstack/react-query';
import { getSessionCache } from '@/core/sessionCache';
import type { GarageApi } from './GarageApi';
import { type GarageScope, PERSONAL_SCOPE } from './garageScope';
import { personalGarageApi } from './personalGarageApi';
import { sharedGarageApi } from './sharedGarageApi';

/** The bare client of a garage. Screens take `useGarageApi`, which watches over a team's. */
export function createGarageApi(
  scope: GarageScope = PERSONAL_SCOPE,
  cache: QueryClient = getSessionCache().queryClient,
): GarageApi {
  return scope.kind === 'personal' ? personalGarageApi(cache) : sharedGarageApi(scope);
}
