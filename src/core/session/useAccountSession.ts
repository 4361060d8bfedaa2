import { useSyncExternalStore } from 'react';
import {
  type AccountSession,
  captureAccountSession,
  subscribeAccountSession,
} from './accountSession';

/** The current account session; it can serve as a dependency. */
export function useAccountSession(): AccountSession {
  return useSyncExternalStore(subscribeAccountSession, captureAccountSession);
}
