import { createStore } from 'zustand/vanilla';
import {
  type AccountSession,
  captureAccountSession,
  subscribeAccountSession,
} from '@/core/session/accountSession';
import type { SharedGarageTarget } from '@/navigation/PushRoute';

export type SharedGaragePushIntent = {
  /** New for every tap, so that a second tap on the same notification counts too. */
  id: number;
  owner: AccountSession;
  target: SharedGarageTarget;
  phase: 'new';
};

/** What a tapped push notification asks to open in a team's garage. */
export const sharedGaragePushIntent = createStore<SharedGaragePushIntent | null>(() => null);

let taps = 0;

export function setSharedGaragePushIntent(target: SharedGarageTarget | undefined): void {
  const owner = captureAccountSession();
  sharedGaragePushIntent.setState(
    target ? { id: ++taps, owner, target, phase: 'new' } : null,
    true,
  );
}

subscribeAccountSession(() => setSharedGaragePushIntent(undefined));
