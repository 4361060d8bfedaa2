import { createContext, useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { isAppActive, markTeamAppState } from './teamForeground';

/** Whether the data of the open team may be shown now. What opens above a page, such as a dialog, must ask this. */
export const TeamPrivacyContext = createContext(true);

const RETRY_MS = 10_000;

export type TeamPrivacyState = {
  /** Nothing of the team may be shown. */
  hidden: boolean;
  validating: boolean;
  hide(): void;
  /** Asks again whether the user has access; `manual` when he pressed a button for it. */
  verify(manual?: boolean): Promise<void>;
};

/**
 * Hides a team's data while the app is away and until `check` has confirmed the access after its return. Only the
 * latest check counts.
 */
export function useTeamPrivacy(check: (manual: boolean) => Promise<boolean>): TeamPrivacyState {
  const [state, setState] = useState(() => ({ hidden: !isAppActive(), validating: false }));
  const lastAttempt = useRef(0);
  const isActive = useRef(isAppActive());
  const latestCheck = useRef(check);
  useEffect(() => {
    latestCheck.current = check;
  });

  const [actions] = useState(() => ({
    hide() {
      lastAttempt.current += 1;
      setState({ hidden: true, validating: false });
    },
    async verify(manual = true) {
      // The return to the app begins a check of its own.
      if (!isActive.current) return;
      lastAttempt.current += 1;
      const attempt = lastAttempt.current;
      setState(({ hidden }) => ({ hidden, validating: true }));
      const isConfirmed = await latestCheck.current(manual).catch(() => false);
      if (attempt === lastAttempt.current) setState({ hidden: !isConfirmed, validating: false });
    },
  }));

  // People come back to the app before the phone is back in its network.
  const isStuck = state.hidden && !state.validating;
  useEffect(() => {
    if (!isStuck) return;
    const timer = setTimeout(() => void actions.verify(false), RETRY_MS);
    return () => clearTimeout(timer);
  }, [isStuck, actions]);

  useEffect(() => {
    const changes = AppState.addEventListener('change', (appState) => {
      isActive.current = isAppActive(appState);
      markTeamAppState(isActive.current);
      if (isActive.current) void actions.verify(false);
      else actions.hide();
    });
    return () => {
      changes.remove();
      lastAttempt.current += 1;
    };
  }, [actions]);

  return { ...state, ...actions };
}
