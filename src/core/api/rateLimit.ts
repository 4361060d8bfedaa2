import { CanceledError, type GenericAbortSignal } from 'axios';
import { useSyncExternalStore } from 'react';
import { toast } from '@/core/toast';
import { serviceNow } from '@/records/serviceClock';
import { createEvent } from '../events/createEvent';
import { subscribeAccountSession } from '../session/accountSession';

// After a 429 all GET requests wait for the time that the service has named.

let pauseEnd = 0;
const waiters = new Set<() => void>();

export function retryAfterSeconds(value: unknown): number {
  let seconds = Number.NaN;
  if (typeof value === 'number') seconds = value;
  else if (typeof value === 'string') {
    seconds = Number(value);
    if (Number.isNaN(seconds)) seconds = (Date.parse(value) - serviceNow()) / 1000;
  }
  return Number.isFinite(seconds) && seconds >= 0 ? Math.max(1, Math.ceil(seconds)) : 60;
}

const pauses = createEvent<[]>();
export const onRateLimitPause = pauses.listen;

export function recordRateLimit(value: unknown): void {
  const isNew = !isRateLimitPaused();
  pauseEnd = Math.max(pauseEnd, Date.now() + retryAfterSeconds(value) * 1000);
  if (isNew) pauses.fire();
}

export function rateLimitRemainingSeconds(): number {
  return Math.max(0, Math.ceil((pauseEnd - Date.now()) / 1000));
}

export function isRateLimitPaused(): boolean {
  return rateLimitRemainingSeconds() > 0;
}

export function rateLimitMessage(seconds: number): string {
  return `Слишком много действий подряд, подождите ${seconds} с`;
}

/** Tells the user why the refresh that he has just asked for doesn't begin. */
export function tellRateLimitPause(): void {
  const seconds = rateLimitRemainingSeconds();
  if (seconds > 0) toast.info(rateLimitMessage(seconds));
}

/** The seconds left, for components that show a countdown. */
export function useRateLimitPause(): number {
  return useSyncExternalStore(everySecond, rateLimitRemainingSeconds);
}

function everySecond(listener: () => void) {
  const timer = setInterval(listener, 1000);
  return () => clearInterval(timer);
}

export async function waitForRateLimit(signal?: GenericAbortSignal): Promise<void> {
  while (isRateLimitPaused()) {
    await new Promise<void>((resolve) => {
      // Random jitter, so that the waiting requests don't all start in the same instant.
      const jitter = 100 + Math.floor(Math.random() * 400);
      const wake = () => {
        clearTimeout(timer);
        signal?.removeEventListener?.('abort', wake);
        waiters.delete(wake);
        resolve();
      };
      const timer = setTimeout(wake, Math.max(0, pauseEnd - Date.now()) + jitter);
      waiters.add(wake);
      signal?.addEventListener?.('abort', wake);
      if (signal?.aborted) wake();
    });
    if (signal?.aborted) throw new CanceledError('Request canceled during rate limit wait');
  }
  if (signal?.aborted) throw new CanceledError('Request canceled');
}

export function resetRateLimit(): void {
  pauseEnd = 0;
  for (const wake of [...waiters]) wake();
}

// The limit belongs to an account, so it must not delay the next one.
subscribeAccountSession(resetRateLimit);
