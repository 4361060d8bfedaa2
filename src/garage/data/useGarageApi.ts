import { useQueryClient } from '@tanstack/react-query';
import type { GarageApi } from './GarageApi';
import { useGarageScope } from './GarageScopeContext';
import type { GarageScope } from './garageScope';
import { personalGarageApi } from './personalGarageApi';

export function useGarageApi(scope?: GarageScope): GarageApi {
  const current = useGarageScope();
  const cache = useQueryClient();
  const chosen = scope ?? current;
  if (chosen.kind === 'shared') throw new Error('Team garages are not open yet');
  return personalGarageApi(cache);
}
