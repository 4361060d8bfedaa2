import { focusManager, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { useGarageApi } from '../api/useGarageApi';
import { useGarageScope } from '../scope/GarageScopeContext';
import { garageKey } from '../scope/garageScope';
import { finishSeries } from './seriesHours';

/**
 * Corrects the hours of series that were left unfinished, now, whenever the user comes back to the app, and each time
 * that the garage was loaded (`loadedAt`).
 */
export function useUnfinishedSeries(loadedAt?: number) {
  const client = useQueryClient();
  const api = useGarageApi();
  const scope = useGarageScope();
  const isRunning = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: who sees a wrong hour in the garage would correct it, too.
  useEffect(() => {
    const finish = async () => {
      // A long garage arrives in many pages.
      if (isRunning.current) return;
      isRunning.current = true;
      // Without a connection the next return repeats it.
      const isMoved = await finishSeries(api).catch(() => false);
      isRunning.current = false;
      if (isMoved) void client.invalidateQueries({ queryKey: garageKey(scope), exact: true });
    };
    void finish();
    return focusManager.subscribe((isFocused) => isFocused && void finish());
  }, [client, api, scope, loadedAt]);
}
