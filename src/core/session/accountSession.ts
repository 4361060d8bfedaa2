import '@/platform/random';
import { CanceledError } from 'axios';
import { generateUuidv7 } from '@/records/stamps';
import { createBus } from '../events/createBus';

/** The stretch of time during which one account, or nobody, owns the app's data. */
export type AccountSession = { readonly id: string; readonly generation: number };

let current: AccountSession = { id: newAccountSessionId(), generation: 0 };
const changes = createBus<[left: AccountSession]>();

export function newAccountSessionId(): string {
  return generateUuidv7();
}

export function captureAccountSession(): AccountSession {
  return current;
}

export function isAccountSessionCurrent(session: AccountSession): boolean {
  return session.id === current.id && session.generation === current.generation;
}

/** Ends a flow whose account has been left, as a cancelled request, which nobody announces. */
export function assertAccountSession(session: AccountSession): void {
  if (!isAccountSessionCurrent(session)) throw new CanceledError('Account session changed');
}

export function changeAccountSession(id: string): void {
  if (id === current.id) return;
  const left = current;
  current = { id, generation: left.generation + 1 };
  changes.fire(left);
}

/** Tells of every change, with the session that was left. The one of generation 0 belonged to nobody. */
export const subscribeAccountSession = changes.listen;

export function accountStorageKey(base: string, id: string = current.id): string {
  return `${base}:${id}`;
}
