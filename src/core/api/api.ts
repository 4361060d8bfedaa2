import axios, {
  type AxiosError,
  type AxiosResponse,
  CanceledError,
  type InternalAxiosRequestConfig,
  isCancel,
} from 'axios';
import { buildSettings } from '@/platform/build/buildSettings';
import { syncServiceClock } from '@/records/serviceClock';
import { logError } from '../errors/localLog';
import { assertAccountSession, captureAccountSession } from '../session/accountSession';
import { useAuth } from '../session/useAuth';
import { recordRateLimit, waitForRateLimit } from './rateLimit';
import { defaultServiceAddress, readServerOverride, resolveServer } from './serviceAddress';
import { sessionApi } from './sessionApi';
import { refreshAccessToken } from './tokenRefresh';
import { assertFromService } from './validateReply';

const root = '/api/v1';

const client = axios.create({
  timeout: 30_000,
  headers: { 'Content-Type': 'application/json', Accept: 'application/json' },
});

function isGet(config: InternalAxiosRequestConfig): boolean {
  return (config.method ?? 'get').toLowerCase() === 'get';
}

const getSegments = ({ url = '' }: InternalAxiosRequestConfig) =>
  (url.split('?')[0] ?? '').split('/');

const hasSegment = (config: InternalAxiosRequestConfig, ...names: string[]): boolean =>
  getSegments(config).some((segment) => names.includes(segment));

/** For the log: it names no person and no record, such as who is banned. */
const describePath = (config: InternalAxiosRequestConfig): string =>
  getSegments(config)
    .map((segment) => (/^[a-z-]*$/.test(segment) ? segment : '…'))
    .join('/');

client.interceptors.request.use(async (config) => {
  const session = config._accountSession ?? captureAccountSession();
  config._accountSession = session;
  assertAccountSession(session);
  if (isGet(config)) {
    await waitForRateLimit(config.signal);
    assertAccountSession(session);
  }
  const resent = config._retry || config._urlRetry || config._rateLimitRetry;
  const server = await resolveServer();
  assertAccountSession(session);
  if (config.isStillWanted?.() === false) throw new CanceledError('No longer wanted');
  if (!resent || !config.baseURL) config.baseURL = server.baseUrl + root;
  const token = useAuth.getState().accessToken ?? server.apiKey;
  if (token) config.headers.set('Authorization', `Bearer ${token}`);
  config.headers.set('X-App-Version', buildSettings.appVersion || 'unknown');
  config.headers.set('X-Platform', 'android');
  if (hasSegment(config, 'settings', 'bot')) config.headers.set('X-Bot-Schema', '2');
  // With the default content type axios would turn a FormData into JSON.
  if (config.data instanceof FormData) config.headers.setContentType('multipart/form-data');
  config._sentAt = Date.now();
  return config;
});

client.interceptors.response.use(
  (reply) => {
    readServiceClock(reply);
    if (reply.config._accountSession) assertAccountSession(reply.config._accountSession);
    assertFromService(reply);
    return reply;
  },
  async (error: AxiosError) => {
    const { config } = error;
    readServiceClock(error.response);
    if (isCancel(error) || !config?._accountSession) throw error;
    const session = config._accountSession;
    assertAccountSession(session);
    const status = error.response?.status;
    if (!isGet(config) && !config._isRead && status !== 401) {
      logError(`${config.method} ${describePath(config)}: ${status ?? error.code}`);
    }

    if (status === 429) {
      recordRateLimit(error.response?.headers['retry-after']);
      if (!isGet(config) || config._rateLimitRetry) throw error;
      return client.request({ ...config, _rateLimitRetry: true });
    }
    if (!error.response && mayTryDefaultAddress(config)) return tryDefaultAddress(config, error);
    // A 401 of the default address, tried in place of another one, says nothing about the tokens.
    if (status === 401 && !config._retry && !config._urlRetry) {
      const token = newerToken(config) ?? (await refreshAccessToken(session));
      assertAccountSession(session);
      if (token) return client.request({ ...config, _retry: true });
      config._isNotRenewed = useAuth.getState().isAuthenticated;
    }
    throw error;
  },
);

function readServiceClock(reply: AxiosResponse | undefined) {
  const sentAt = reply?.config?._sentAt;
  if (sentAt !== undefined) syncServiceClock(reply?.headers?.date, sentAt);
}

/** The current access token, when the request went out with an older one. */
function newerToken({ headers }: InternalAxiosRequestConfig): string | undefined {
  const { accessToken } = useAuth.getState();
  return accessToken && headers.get('Authorization') !== `Bearer ${accessToken}`
    ? accessToken
    : undefined;
}

function mayTryDefaultAddress(config: InternalAxiosRequestConfig): boolean {
  return (
    isGet(config) &&
    !config._urlRetry &&
    !hasSegment(config, 'team', 'shared-garage') &&
    defaultServiceAddress !== '' &&
    config.baseURL !== defaultServiceAddress + root
  );
}

/**
 * Retries a GET that got no reply at the default address. Only this one request goes there: the account's
 * session lives at the usual address. A server that the user has set himself has no such fallback, because
 * somebody else runs it.
 */
async function tryDefaultAddress(config: InternalAxiosRequestConfig, error: AxiosError) {
  if ((await readServerOverride()).url) throw error;
  const baseURL = defaultServiceAddress + root;
  return client.request({ ...config, baseURL, _urlRetry: true }).catch((secondError) => {
    throw isCancel(secondError) ? secondError : error;
  });
}

/**
 * The HTTP client of the service: adds the token, refreshes it after a 401, waits and retries after a 429.
 * Paths begin after "/api/v1", as in "/settings".
 */
export const api = sessionApi(client);
