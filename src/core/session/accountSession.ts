import '@/platform/randomPolyfill';
import { CanceledError } from 'axios';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { createEvent } from '../events/createEvent';

/** The time between two changes of the signed-in account. Data and requests belong to one session. */
export type AccountSession = { readonly id: string; readonly generation: number };

let current: AccountSession = { id: newAccountSessionId(), generation: 0 };
const changes = createEvent<[left: AccountSession]>();

export function newAccountSessionId(): string {
  return generateUuidv7();
}

export function captureAccountSession(): AccountSession {
  return current;
}

export function isAccountSessionCurrent(session: AccountSession): boolean {
  return session.id === current.id && session.generation === current.generation;
}

/** Throws after a change of account. It throws a cancellation, which is never shown as an error. */
export function assertAccountSession(session: AccountSession): void {
  if (!isAccountSessionCurrent(session)) throw new CanceledError('Account session changed');
}

export function changeAccountSession(id: string): void {
  if (id === current.id) return;
  const left = current;
  current = { id, generation: left.generation + 1 };
  changes.fire(left);
}

/** Gets the previous session on each change. The first one (generation 0) had no account. */
export const subscribeAccountSession = changes.listen;

/** A storage key for this session only: what is stored under it is deleted when the session ends. */
export function accountStorageKey(base: string, id: string = current.id): string {
  return `${base}:${id}`;
}
