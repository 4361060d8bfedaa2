import axios, { isCancel } from 'axios';
import { logFailure } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import {
  type AccountSession,
  assertAccountSession,
  isAccountSessionCurrent,
} from '../session/accountSession';
import { flushPendingSaves } from '../session/autosaveTimer';
import { readPendingSignOut } from '../session/pendingSignOut';
import { useAuth } from '../session/useAuth';
import { resolveBaseUrl } from './serviceAddress';
import { clientErrorStatus } from './writeOutcome';

export const AUTH_REQUEST_TIMEOUT = 20_000;

type Tokens = { accessToken: string; refreshToken: string };

let inFlight: { owner: AccountSession; token: Promise<string | undefined> } | undefined;

export function parseRefreshResponse(body: unknown): Tokens | undefined {
  const { access_token, refresh_token } = (body ?? {}) as Record<string, unknown>;
  if (typeof access_token !== 'string' || typeof refresh_token !== 'string') return undefined;
  if (!access_token || !refresh_token) return undefined;
  return { accessToken: access_token, refreshToken: refresh_token };
}

/** True when the service has rejected the refresh token, so that the user has to sign in again. */
export function isRefreshAuthFailure(error: unknown): boolean {
  const status = clientErrorStatus(error);
  return status !== undefined && status !== 429;
}

/** Fetches a new access token; concurrent callers of one session share the request. */
export async function refreshAccessToken(owner: AccountSession): Promise<string | undefined> {
  assertAccountSession(owner);
  if (inFlight?.owner.id === owner.id && inFlight.owner.generation === owner.generation) {
    return inFlight.token;
  }
  const started = { owner, token: refresh(owner) };
  inFlight = started;
  try {
    return await started.token;
  } finally {
    if (inFlight === started) inFlight = undefined;
  }
}

async function refresh(owner: AccountSession): Promise<string | undefined> {
  try {
    const refreshToken = useAuth.getState().refreshToken;
    if (!refreshToken) return undefined;
    const base = await resolveBaseUrl();
    assertAccountSession(owner);
    const reply = await axios.post(
      `${base}/api/v1/auth/refresh`,
      { refresh_token: refreshToken },
      { timeout: AUTH_REQUEST_TIMEOUT },
    );
    assertAccountSession(owner);
    const tokens = parseRefreshResponse(reply.data);
    if (!tokens) return undefined;
    await storeTokens(tokens);
    assertAccountSession(owner);
    return tokens.accessToken;
  } catch (error) {
    if (!isAccountSessionCurrent(owner) || !isRefreshAuthFailure(error)) return undefined;
    const chosen = await readPendingSignOut(owner);
    // Last, because nothing that is typed afterwards would be stored.
    await flushPendingSaves();
    if (!isAccountSessionCurrent(owner)) return undefined;
    await useAuth
      .getState()
      .logout({ isForced: chosen === null })
      .catch(() => {});
    if (chosen !== null) toast.success(chosen);
    return undefined;
  }
}

async function storeTokens({ accessToken, refreshToken }: Tokens): Promise<void> {
  try {
    await useAuth.getState().updateTokens(accessToken, refreshToken);
  } catch (error) {
    // The app works on with the tokens in memory, so a full device must not fail the waiting requests.
    if (isCancel(error)) throw error;
    logFailure('New tokens not stored:', error);
  }
}
