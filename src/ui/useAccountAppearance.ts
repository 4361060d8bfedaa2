/*
 * Holds the appearance of one account and saves it under a key made from the service address and
 * the account's identity. An effect loads it whenever the owner changes; until then the defaults
 * are returned and changes are ignored. Setters update a ref, the state and then the device store,
 * in this order.
 */
import { useEffect, useRef, useState } from 'react';
import { resolveBaseUrl } from '@/core/api/serviceAddress';
import { accountIdentity } from '@/core/session/accountIdentity';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import {
  type Appearance,
  appearanceStorageKey,
  defaultAppearance,
  parseAppearance,
} from '@/ui/appearance';

/** `key` is empty while the storage key isn't known: then the appearance is kept in memory only. */
type Held = { owner: string; key: string; appearance: Appearance };

/** The appearance that the signed-in account has chosen on this device. */
export function useAccountAppearance(accessToken?: string | null, cacheSessionId = 'guest') {
  const identity = accountIdentity(accessToken);
  const owner = `${cacheSessionId}:${identity ?? 'guest'}`;
  // The empty owner equals no real one, which contains at least a colon, so the first render
  // counts as not loaded.
  const [held, setHeld] = useState<Held>({ owner: '', key: '', appearance: defaultAppearance });
  // Lets two changes before the next render build on each other; `held` would still be the old
  // value for the second.
  const latest = useRef(held);
  const loaded = held.owner === owner;

  useEffect(() => {
    let isCurrent = true;
    load(identity).then((found) => {
      if (!isCurrent) return;
      latest.current = { owner, ...found };
      setHeld(latest.current);
    });
    // After a switch of account a slow answer for the previous one is dropped.
    return () => {
      isCurrent = false;
    };
  }, [identity, owner]);

  function change(choice: Partial<Appearance>) {
    if (latest.current.owner !== owner) return;
    const { key, appearance } = latest.current;
    latest.current = { owner, key, appearance: { ...appearance, ...choice } };
    setHeld(latest.current);
    // If saving fails, the choice still holds in memory.
    if (key) setDeviceItem(key, JSON.stringify(latest.current.appearance)).catch(() => {});
  }

  return {
    loaded,
    appearance: loaded ? held.appearance : defaultAppearance,
    setPreference: (preference: Appearance['preference']) => change({ preference }),
    setNavAccent: (navAccentId: Appearance['navAccentId']) => change({ navAccentId }),
    setNavbarStyle: (navbarStyle: Appearance['navbarStyle']) => change({ navbarStyle }),
  };
}

async function load(identity: string | null): Promise<Omit<Held, 'owner'>> {
  // Declared outside `try`, so that a failed read still returns the key and later choices are
  // saved. If the key itself can't be made, it stays empty.
  let key = '';
  try {
    if (!identity) return { key, appearance: defaultAppearance };
    key = await appearanceStorageKey(await resolveBaseUrl(), identity);
    return { key, appearance: parseAppearance(await getDeviceItem(key)) };
  } catch {
    return { key, appearance: defaultAppearance };
  }
}
