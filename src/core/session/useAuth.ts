import { create } from 'zustand';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { deleteSessionData } from './accountSecrets';
import {
  assertAccountSession,
  captureAccountSession,
  changeAccountSession,
  isAccountSessionCurrent,
  newAccountSessionId,
  subscribeAccountSession,
} from './accountSession';
import { cleanUp, finishCleanUp } from './cleanUp';
import { fireSignedIn, fireSignedOut } from './signInEvents';
import { persistAuthSession, readAuthSession } from './storedSignIn';

const endedKey = 'sign_in_ended';

// Not in the cache's module: a sign-out that was cut off is finished at the next start, before that one is loaded.
subscribeAccountSession((left) => cleanUp('Data of the session', deleteSessionData(left)));

type AuthState = {
  accessToken: string | null;
  refreshToken: string | null;
  /** The id of the account session that the tokens belong to. */
  cacheSessionId: string;
  /** True until the stored sign-in has been read. */
  isLoading: boolean;
  isAuthenticated: boolean;
  /** The service has ended the session; the sign-in screen tells the user. */
  isSignInEnded: boolean;
  hydrate: () => Promise<void>;
  setTokens: (accessToken: string, refreshToken: string) => Promise<void>;
  updateTokens: (accessToken: string, refreshToken: string) => Promise<void>;
  /** See `SignOut`. A forced sign-out keeps the drafts too. */
  logout: (how?: { isForced?: boolean; keepsDrafts?: boolean }) => Promise<void>;
};

export const useAuth = create<AuthState>((set, get) => ({
  accessToken: null,
  refreshToken: null,
  cacheSessionId: captureAccountSession().id,
  isLoading: true,
  isAuthenticated: false,
  isSignInEnded: false,

  async hydrate() {
    if (!get().isLoading) return;
    const start = captureAccountSession();
    try {
      const stored = await readAuthSession();
      assertAccountSession(start);
      if (!stored) {
        const isSignInEnded = (await getDeviceItem(endedKey).catch(() => null)) !== null;
        assertAccountSession(start);
        set({ isLoading: false, isSignInEnded });
        return;
      }
      changeAccountSession(stored.cacheSessionId);
      const session = captureAccountSession();
      const { accessToken, refreshToken, cacheSessionId, unfinishedSignOut } = stored;
      if (unfinishedSignOut) {
        set({ accessToken });
        await get().logout(unfinishedSignOut);
        return;
      }
      set({
        accessToken,
        refreshToken,
        cacheSessionId,
        isLoading: false,
        isAuthenticated: true,
      });
      await persistAuthSession(session, stored).catch(() => {});
      if (isAccountSessionCurrent(session)) fireSignedIn(session);
    } catch {
      if (isAccountSessionCurrent(start)) set({ isLoading: false });
    }
  },

  async setTokens(accessToken, refreshToken) {
    const cacheSessionId = newAccountSessionId();
    changeAccountSession(cacheSessionId);
    const session = captureAccountSession();
    set({
      ...{ accessToken, refreshToken, cacheSessionId },
      ...{ isLoading: false, isAuthenticated: true, isSignInEnded: false },
    });
    deleteDeviceItem(endedKey).catch(() => {});
    const stored = persistAuthSession(session, { accessToken, refreshToken, cacheSessionId });
    // The user is signed in all the same, only not after a restart.
    await stored.catch(() => {});
    assertAccountSession(session);
    fireSignedIn(session);
    await stored;
  },

  async updateTokens(accessToken, refreshToken) {
    const session = captureAccountSession();
    const { cacheSessionId } = get();
    set({ accessToken, refreshToken });
    await persistAuthSession(session, { accessToken, refreshToken, cacheSessionId });
    assertAccountSession(session);
  },

  async logout({ isForced = false, keepsDrafts = isForced } = {}) {
    const { accessToken } = get();
    const { id } = captureAccountSession();
    const cacheSessionId = newAccountSessionId();
    changeAccountSession(cacheSessionId);
    const session = captureAccountSession();
    set({
      accessToken: null,
      refreshToken: null,
      cacheSessionId,
      isLoading: false,
      isAuthenticated: false,
      isSignInEnded: isForced,
    });
    if (isForced) setDeviceItem(endedKey, 'yes').catch(() => {});
    fireSignedOut({ accessToken, isForced, keepsDrafts });
    if (accessToken) {
      await persistAuthSession(session, {
        ...{ accessToken, refreshToken: '', cacheSessionId: id },
        unfinishedSignOut: { isForced, keepsDrafts },
      }).catch(() => {});
      await finishCleanUp();
    }
    await persistAuthSession(session);
  },
}));
