import { createStore } from 'zustand/vanilla';
import {
  type AccountSession,
  captureAccountSession,
  subscribeAccountSession,
} from '@/core/session/accountSession';
import type { SharedGarageTarget } from '@/navigation/PushRoute';

export type SharedGaragePushIntent = {
  /** Another one for every tap. */
  id: number;
  owner: AccountSession;
  target: SharedGarageTarget;
  phase: 'new';
};

/** The place in a team's garage that a tapped notice asks for, until the garage tab has taken it up. */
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
