import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { serviceNow } from '@/records/serviceClock';

const MINUTE_MS = 60_000;

const listeners = new Set<() => void>();
let stop: (() => void) | undefined;

function start() {
  const update = () => {
    for (const each of [...listeners]) each();
  };
  const timer = setInterval(update, MINUTE_MS);
  // Timers rest while the app is in the background: in the morning a card would still say "завтра" for today.
  const returning = AppState.addEventListener('change', update);
  return () => {
    clearInterval(timer);
    returning.remove();
  };
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  stop ??= start();
  return () => {
    listeners.delete(listener);
    if (listeners.size > 0) return;
    stop?.();
    stop = undefined;
  };
}

const currentMinute = () => Math.floor(serviceNow() / MINUTE_MS);

const currentDay = () => new Date(serviceNow()).setHours(0, 0, 0, 0);

/** The current time, updated every minute, for labels such as "5 мин. назад" and "сегодня". */
export function useNow(): Date {
  const minute = useSyncExternalStore(subscribe, currentMinute);
  // React Compiler would read the clock only once if the result didn't depend on the minute.
  return new Date(Math.max(minute * MINUTE_MS, serviceNow()));
}

/**
 * The start of the current day, for dates such as "сегодня в 11:00" in long lists: unlike `useNow` it draws
 * their rows again at midnight only.
 */
export function useToday(): Date {
  return new Date(useSyncExternalStore(subscribe, currentDay));
}
