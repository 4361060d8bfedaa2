import type { AxiosInstance, AxiosRequestConfig } from 'axios';
import { type AccountSession, captureAccountSession } from '../session/accountSession';

declare module 'axios' {
  interface AxiosRequestConfig {
    /** The account session that the request belongs to. */
    _accountSession?: AccountSession;
    /** Sent again after a 429. */
    _rateLimitRetry?: boolean;
    /** Sent again to the default address. */
    _urlRetry?: boolean;
    /** Sent again after a token refresh. */
    _retry?: boolean;
    /** Refused because the sign-in could not be renewed just now; it is still good. */
    _isNotRenewed?: boolean;
  }
}

type Call = (...args: unknown[]) => unknown;

// Where each form of call takes its configuration.
const configPlace: Record<string, number> = {
  request: 0,
  ...{ get: 1, delete: 1, head: 1, options: 1 },
  ...{ post: 2, put: 2, patch: 2, postForm: 2, putForm: 2, patchForm: 2 },
};

function stamped(call: Call, place: number): Call {
  return (...args) => {
    const config = args[place] as AxiosRequestConfig | undefined;
    const _accountSession = config?._accountSession ?? captureAccountSession();
    args[place] = { ...config, _accountSession };
    return call(...args);
  };
}

/** The same client, whose every call belongs to the account session of the moment it was made. */
export function sessionApi(instance: AxiosInstance): AxiosInstance {
  const calls = instance as unknown as Record<string, Call> & Call;
  const call: Call = (...args) => stamped(calls, typeof args[0] === 'string' ? 1 : 0)(...args);
  const methods = Object.entries(configPlace).map(([name, place]) => [
    name,
    stamped(calls[name] as Call, place),
  ]);
  return Object.assign(call, instance, Object.fromEntries(methods));
}
