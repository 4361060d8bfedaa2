import { AppState } from 'react-native';
import { createEvent } from '@/core/events/createEvent';

/** A time during which the app is in the foreground, or away. Access that was checked in one says nothing in another. */
export type TeamForegroundState = { readonly id: number; readonly active: boolean };

// While the app starts, its state isn't known yet.
export const isAppActive = (state: string | null | undefined = AppState.currentState) =>
  !state || state === 'active' || state === 'unknown';

let current: TeamForegroundState | undefined;
const changes = createEvent<[]>();

/** The same object until something changes. */
export function captureTeamForeground(): TeamForegroundState {
  current ??= { id: 0, active: isAppActive() };
  return current;
}

export function markTeamAppState(active: boolean): void {
  if (captureTeamForeground().active !== active) change(active);
}

/** Begins a new period although the app stayed open, so that everybody checks the access again. Returns its id. */
export function restartTeamCheck(): number {
  return change(captureTeamForeground().active);
}

function change(active: boolean): number {
  const id = captureTeamForeground().id + 1;
  current = { id, active };
  changes.fire();
  return id;
}

let listeners = 0;

export function subscribeTeamForeground(listener: () => void): () => void {
  // While nobody listened, nobody reported either.
  if (listeners === 0) markTeamAppState(isAppActive());
  listeners += 1;
  const stop = changes.listen(listener);
  return () => {
    listeners -= 1;
    stop();
  };
}
