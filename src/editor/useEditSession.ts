/*
 * Binds a post's edit session to the life of a mounted editor. The session is acquired once,
 * opened with the current write functions and retained in a layout effect, then fed with each new
 * `item` and with one fetch made on mount. On unmount it is closed and released, and a late fetch
 * is ignored.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { tellError } from '@/core/errors/tellError';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { garageKey, scopeKey } from '@/garage/data/scope/garageScope';
import { scopeDraftStore } from '@/garage/data/scopeDraftStore';
import { useSharedGarageDraftRecovery } from '@/garage/data/team/useSharedGarageDraftRecovery';
import { useRetryGarage, useSendGarageNow } from '@/garage/data/writes/useGaragePublication';
import { useUpdateGarage } from '@/garage/data/writes/useUpdateGarage';
import type { GarageItem } from '@/records/posts/garage';
import { acquireEditSession, retainEditSession } from './session/acquireEditSession';
import type { EditSession } from './session/createEditSession';

/** The edit session of a post, for as long as its editor is on screen. */
export function useEditSession(item: GarageItem): EditSession {
  const scope = useGarageScope();
  const api = useGarageApi();
  const cache = useQueryClient();
  const garage = scopeKey(scope);
  // The initializer runs only on the first render, so a changed `item` doesn't replace the
  // session; it arrives through `receive` instead.
  const [session] = useState(() => acquireEditSession(garage, item, scopeDraftStore(api)));

  const { mutateAsync: update } = useUpdateGarage();
  const { mutateAsync: sendNow } = useSendGarageNow();
  const { mutateAsync: retry } = useRetryGarage();
  const open = useEffectEvent(() =>
    session.open({ update, sendNow, retry, getFresh: api.getFresh }),
  );
  // Layout effects run before passive ones, so the session is already open when `receive` is first
  // called below.
  useLayoutEffect(() => {
    const close = open();
    const release = retainEditSession(garage, session);
    return () => {
      close();
      release();
    };
  }, [garage, session]);

  useEffect(() => session.receive(item), [session, item]);

  const fetchNewest = useEffectEvent(async (isOpen: () => boolean) => {
    try {
      const known = await api.get(item.id);
      if (known && isOpen()) session.receive(known);
      // Later changes reach the editor through the cached list, so that must hold the post.
      if (!known) await cache.refetchQueries({ queryKey: garageKey(scope), exact: true });
    } catch (error) {
      // An error that arrives after the editor has closed is dropped, as nobody is waiting for
      // that post any more.
      if (isOpen()) tellError(error);
    }
  });
  // Without dependencies this fetches once per mount, and the flag belongs to that one run.
  useEffect(() => {
    let isOpen = true;
    void fetchNewest(() => isOpen);
    return () => {
      isOpen = false;
    };
  }, []);

  useSharedGarageDraftRecovery({ getOwnText: session.unsavedText, getId: () => item.id });
  return session;
}
