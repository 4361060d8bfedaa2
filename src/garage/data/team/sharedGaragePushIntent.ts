import { createStore } from 'zustand/vanilla';
import { subscribeAccountSession } from '@/core/session/accountSession';
import type { SharedGarageTarget } from '@/navigation/PushRoute';

export type SharedGaragePushIntent = {
  /** New for every tap, so that a second tap on the same notification counts too. */
  id: number;
  target: SharedGarageTarget;
  /**
   * "new": waits for the garage. "checking": asks the service whether the user still has access; "allowed": he has.
   * "leaving": open editors may ask him first. "selected": the team's garage was chosen. "opening": its post loads.
   */
  phase: 'new' | 'checking' | 'allowed' | 'leaving' | 'selected' | 'opening';
  /** What the garage showed when the check began, and then when the post began to load. */
  origin?: { selectedId: string | null; isCovered: boolean };
};

/** What a tapped push notification asks to open in a team's garage. */
export const sharedGaragePushIntent = createStore<SharedGaragePushIntent | null>(() => null);

let taps = 0;

export function setSharedGaragePushIntent(target: SharedGarageTarget | undefined): void {
  sharedGaragePushIntent.setState(target ? { id: ++taps, target, phase: 'new' } : null, true);
}

subscribeAccountSession(() => setSharedGaragePushIntent(undefined));

export const isSharedGaragePushCurrent = (id: number) =>
  sharedGaragePushIntent.getState()?.id === id;

/** Nothing happens when another tap, or another account, has taken the intent's place. */
export function updateSharedGaragePushIntent(
  id: number,
  changes: Partial<SharedGaragePushIntent>,
): void {
  if (isSharedGaragePushCurrent(id)) sharedGaragePushIntent.setState(changes);
}

export function clearSharedGaragePushIntent(id: number): void {
  if (isSharedGaragePushCurrent(id)) sharedGaragePushIntent.setState(null, true);
}
