import '@/platform/random';
import { CanceledError } from 'axios';
import { generateUuidv7 } from '@/records/base';

/** The stretch of time during which one account, or nobody, owns the app's data. */
export type AccountSession = { readonly id: string; readonly generation: number };

let current: AccountSession = { id: newAccountSessionId(), generation: 0 };
const listeners = new Set<() => void>();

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
  current = { id, generation: current.generation + 1 };
  for (const listener of [...listeners]) {
    try {
      listener();
    } catch (error) {
      // The others must still let go of the account that was left.
      console.warn('Account session listener failed:', (error as Error)?.message);
    }
  }
}

export function subscribeAccountSession(listener: () => void): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export function accountStorageKey(base: string, id: string = current.id): string {
  return `${base}:${id}`;
}
