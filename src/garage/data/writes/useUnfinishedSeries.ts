import { focusManager, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { useGarageApi } from '../api/useGarageApi';
import { useGarageScope } from '../scope/GarageScopeContext';
import { garageKey } from '../scope/garageScope';
import { finishSeries } from './seriesHours';

/** Corrects the hours of series that were left unfinished, now and whenever the user comes back to the app. */
export function useUnfinishedSeries() {
  const client = useQueryClient();
  const api = useGarageApi();
  const scope = useGarageScope();
  useEffect(() => {
    const finish = async () => {
      // Without a connection the next return repeats it.
      const isMoved = await finishSeries(api).catch(() => false);
      if (isMoved) void client.invalidateQueries({ queryKey: garageKey(scope), exact: true });
    };
    void finish();
    return focusManager.subscribe((isFocused) => isFocused && void finish());
  }, [client, api, scope]);
}
