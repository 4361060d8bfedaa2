import type { AxiosInstance, AxiosRequestConfig } from 'axios';
import { type AccountSession, captureAccountSession } from '../session/accountSession';

declare module 'axios' {
  interface AxiosRequestConfig {
    /** The account session that the request belongs to. */
    _accountSession?: AccountSession;
    /** Asked before every try, the first included: false calls the request off. */
    isStillWanted?: () => boolean;
    /** When this try was sent, by the phone's clock. */
    _sentAt?: number;
    /** Changes nothing, though it isn't a GET. */
    _isRead?: boolean;
    /**
     * A write whose success may come with an empty reply, and whose outcome nothing else tells. All others take an
     * empty one for no reply.
     */
    _anyReply?: boolean;
    /** Asks for a text, such as a table. `responseType: 'text'` would leave the errors unparsed. */
    _isText?: boolean;
    /** Sent again after a 429. */
    _rateLimitRetry?: boolean;
    /** Sent again to the default address. */
    _urlRetry?: boolean;
    /** Sent again after a token refresh. */
    _retry?: boolean;
    /** Failed with a 401 because the token could not be refreshed just now; the user is still signed in. */
    _isNotRenewed?: boolean;
  }
}

type Call = (...args: unknown[]) => unknown;

// Which argument of each axios method is its config.
const configIndexes: Record<string, number> = {
  request: 0,
  ...{ get: 1, delete: 1, head: 1, options: 1 },
  ...{ post: 2, put: 2, patch: 2, postForm: 2, putForm: 2, patchForm: 2 },
};

function withAccountSession(call: Call, configIndex: number): Call {
  return (...args) => {
    const config = args[configIndex] as AxiosRequestConfig | undefined;
    const _accountSession = config?._accountSession ?? captureAccountSession();
    args[configIndex] = { ...config, _accountSession };
    return call(...args);
  };
}

/**
 * The same axios client, with the current account session noted in the config of each call. Interceptors run
 * later, when another account may be signed in.
 */
export function sessionApi(instance: AxiosInstance): AxiosInstance {
  const calls = instance as unknown as Record<string, Call> & Call;
  const call: Call = (...args) =>
    withAccountSession(calls, typeof args[0] === 'string' ? 1 : 0)(...args);
  const methods = Object.entries(configIndexes).map(([name, configIndex]) => [
    name,
    withAccountSession(calls[name] as Call, configIndex),
  ]);
  return Object.assign(call, instance, Object.fromEntries(methods));
}
