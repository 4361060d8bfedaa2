import { startTransition, useEffect, useState } from 'react';
import type { Screens } from './screens';

const RETRY_MS = 2000;

/** Loads all other screens once the first page is mounted; undefined until then. */
export function useScreens(isFirstMounted: boolean) {
  const [screens, setScreens] = useState<Screens>();
  useEffect(() => {
    if (!isFirstMounted) return;
    let retry: ReturnType<typeof setTimeout> | undefined;
    let isGone = false;
    async function load() {
      try {
        const loaded = await import('./screens');
        if (!isGone) startTransition(() => setScreens(loaded.screens));
      } catch (error) {
        console.warn('Screens not loaded:', (error as Error).message);
        if (!isGone) retry = setTimeout(load, RETRY_MS);
      }
    }
    void load();
    return () => {
      isGone = true;
      clearTimeout(retry);
    };
  }, [isFirstMounted]);
  return screens;
}
