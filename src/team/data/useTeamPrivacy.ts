import { createContext, useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';

/** Whether the data of the open team may be shown now. What opens above a page, such as a dialog, must ask this. */
export const TeamPrivacyContext = createContext(true);

const RETRY_MS = 10_000;

// While the app starts, its state isn't known yet.
const isAppActive = (state: string | null | undefined = AppState.currentState) =>
  !state || state === 'active' || state === 'unknown';

type TeamPrivacyState = {
  /** Nothing of the team may be shown. */
  hidden: boolean;
  validating: boolean;
  /** Asks again whether the user has access. What is shown meanwhile stays, also when nobody answers. */
  verify(): Promise<void>;
};

/**
 * Hides a team's data while the app is away and until `check` has confirmed the access after its return. Only the
 * latest check counts.
 */
export function useTeamPrivacy(check: () => Promise<boolean>): TeamPrivacyState {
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
    async verify() {
      // The return to the app begins a check of its own.
      if (!isActive.current) return;
      lastAttempt.current += 1;
      const attempt = lastAttempt.current;
      setState(({ hidden }) => ({ hidden, validating: true }));
      const isConfirmed = await latestCheck.current().catch(() => false);
      if (attempt !== lastAttempt.current) return;
      setState(({ hidden }) => ({ hidden: hidden && !isConfirmed, validating: false }));
    },
  }));

  // People come back to the app before the phone is back in its network.
  const isStuck = state.hidden && !state.validating;
  useEffect(() => {
    if (!isStuck) return;
    const timer = setTimeout(() => void actions.verify(), RETRY_MS);
    return () => clearTimeout(timer);
  }, [isStuck, actions]);

  useEffect(() => {
    const changes = AppState.addEventListener('change', (appState) => {
      isActive.current = isAppActive(appState);
      if (isActive.current) void actions.verify();
      else actions.hide();
    });
    return () => {
      changes.remove();
      lastAttempt.current += 1;
    };
  }, [actions]);

  return { ...state, ...actions };
}
