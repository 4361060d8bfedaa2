import axios, { type AxiosError, type InternalAxiosRequestConfig, isCancel } from 'axios';
import { buildSettings } from '@/platform/buildSettings';
import { assertAccountSession, captureAccountSession } from './accountSession';
import { recordRateLimit, waitForRateLimit } from './rateLimit';
import {
  cachedBaseUrl,
  defaultServiceAddress,
  fallBackToDefaultAddress,
  resolveApiKey,
  resolveBaseUrl,
} from './serviceAddress';
import { sessionApi } from './sessionApi';
import { refreshAccessToken } from './tokenRefresh';
import { useAuth } from './useAuth';

const root = '/api/v1';

const client = axios.create({
  timeout: 30_000,
  headers: { 'Content-Type': 'application/json', Accept: 'application/json' },
});

function isGet(config: InternalAxiosRequestConfig): boolean {
  return (config.method ?? 'get').toLowerCase() === 'get';
}

function hasSegment(config: InternalAxiosRequestConfig, ...names: string[]): boolean {
  const path = (config.url ?? '').split('?')[0] ?? '';
  return path.split('/').some((segment) => names.includes(segment));
}

client.interceptors.request.use(async (config) => {
  const session = config._accountSession ?? captureAccountSession();
  config._accountSession = session;
  assertAccountSession(session);
  if (isGet(config)) {
    await waitForRateLimit(config.signal);
    assertAccountSession(session);
  }
  const resent = config._retry || config._urlRetry !== undefined || config._rateLimitRetry;
  if (!resent || !config.baseURL) config.baseURL = (await resolveBaseUrl()) + root;
  assertAccountSession(session);
  const token = useAuth.getState().accessToken ?? (await resolveApiKey());
  assertAccountSession(session);
  if (token) config.headers.set('Authorization', `Bearer ${token}`);
  config.headers.set('X-App-Version', buildSettings.appVersion || 'unknown');
  config.headers.set('X-Platform', 'android');
  if (hasSegment(config, 'settings', 'bot')) config.headers.set('X-Bot-Schema', '2');
  return config;
});

client.interceptors.response.use(
  (reply) => {
    const { _accountSession, _urlRetry } = reply.config;
    if (_accountSession) assertAccountSession(_accountSession);
    if (_urlRetry !== undefined) fallBackToDefaultAddress(_urlRetry);
    return reply;
  },
  async (error: AxiosError) => {
    const config = error.config;
    if (isCancel(error) || !config?._accountSession) throw error;
    const session = config._accountSession;
    assertAccountSession(session);
    const status = error.response?.status;

    if (config._urlRetry !== undefined && status && status !== 401) {
      fallBackToDefaultAddress(config._urlRetry);
    }

    if (status === 429) {
      recordRateLimit(error.response?.headers['retry-after']);
      if (!isGet(config) || config._rateLimitRetry) throw error;
      return client.request({ ...config, _rateLimitRetry: true });
    }

    const base = config.baseURL?.slice(0, -root.length);
    if (
      !error.response &&
      isGet(config) &&
      config._urlRetry === undefined &&
      !hasSegment(config, 'team', 'shared-garage') &&
      defaultServiceAddress &&
      base !== undefined &&
      base !== defaultServiceAddress &&
      cachedBaseUrl() !== defaultServiceAddress
    ) {
      return client.request({
        ...config,
        _urlRetry: base,
        baseURL: defaultServiceAddress + root,
      });
    }

    if (status === 401 && !config._retry && !config.url?.includes('/auth/')) {
      const token = await refreshAccessToken(session);
      assertAccountSession(session);
      if (token) return client.request({ ...config, _retry: true });
    }
    throw error;
  },
);

/** The one client of the service; paths start at the interface's root, as in "/settings". */
export const api = sessionApi(client);
