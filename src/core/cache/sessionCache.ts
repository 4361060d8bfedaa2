import { MutationCache, QueryCache, type QueryMeta } from '@tanstack/react-query';
import { isAxiosError } from 'axios';
import { AppState } from 'react-native';
import type { Settings } from '@/records/settings/settings';
import { onRateLimitPause, tellRateLimitPause } from '../api/rateLimit';
import { shouldNotifyError, showErrorNotification } from '../errors/errorNotice';
import { extractErrorMessage } from '../errors/errorTexts';
import { tellError } from '../errors/tellError';
import {
  type AccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
  subscribeAccountSession,
} from '../session/accountSession';
import { deleteStoredSettings, SETTINGS_KEY } from '../settings/storedSettings';
import { createCachePersister } from './cachePersister';
import { finishLoad, refetchOutdated } from './refetchOutdated';
import { SessionQueryClient } from './SessionQueryClient';

/** What the settings screen shows; until it was opened, the settings tell. */
let notifyErrors: boolean | undefined;

/** Switches the system notices about failed requests on or off. */
export function setNotifyErrorsEnabled(on: boolean): void {
  notifyErrors = on;
}

const isNotifying = () =>
  notifyErrors ?? queryClient.getQueryData<Settings>(SETTINGS_KEY)?.notify_errors !== false;

function announceFailures(owner: AccountSession, title: string) {
  return (error: unknown, meta: QueryMeta | undefined) => {
    if (!isNotifying() || meta?.silent) return;
    if (!isAccountSessionCurrent(owner) || !shouldNotifyError(error)) return;
    void showErrorNotification(title, extractErrorMessage(error));
  };
}

function isWorthRetrying(error: unknown): boolean {
  if (!isAxiosError(error)) return true;
  const status = error.response?.status;
  return status !== undefined && ![401, 403, 429].includes(status);
}

export function createQueryClient(owner: AccountSession): SessionQueryClient {
  const onQueryError = announceFailures(owner, 'Ошибка загрузки');
  const announceFailedMutation = announceFailures(owner, 'Ошибка');
  return new SessionQueryClient(owner, {
    queryCache: new QueryCache({
      onError(error, query) {
        onQueryError(error, query.meta);
        refetchOutdated(error, query);
      },
      onSuccess: (_data, query) => finishLoad(query),
    }),
    mutationCache: new MutationCache({
      onError(error, _variables, _result, { meta, options }) {
        announceFailedMutation(error, meta);
        const isTold = options.onError !== undefined || meta?.callerTellsError;
        if (!isTold && isAccountSessionCurrent(owner)) tellError(error, meta?.errorTitle);
      },
    }),
    defaultOptions: {
      queries: {
        staleTime: 300_000,
        gcTime: 86_400_000,
        retry: (retries, error) => retries < 2 && isWorthRetrying(error),
        // Otherwise React Query pauses all requests while the browser reports that it is offline.
        networkMode: 'always',
      },
      mutations: { networkMode: 'always' },
    },
  });
}

/** The current account's cache and its persister. Don't copy them into constants: each sign-in replaces them. */
export let queryClient = createQueryClient(captureAccountSession());
export let asyncStoragePersister = createCachePersister(queryClient.owner);

export function getSessionCache() {
  return { queryClient, persister: asyncStoragePersister };
}

subscribeAccountSession(() => {
  const left = queryClient;
  notifyErrors = undefined;
  const session = captureAccountSession();
  queryClient = createQueryClient(session);
  asyncStoragePersister = createCachePersister(session);
  void left.cancelQueries();
  left.clear();
});

/** Clears the cache, on the device too. For a screen that crashed: its data would crash the next start as well. */
export async function clearCachedData(): Promise<void> {
  queryClient.clear();
  await Promise.all([
    asyncStoragePersister.removeClient(),
    deleteStoredSettings(queryClient.owner),
  ]);
}

// A 429 of a background request delays every load, so tell the user when a screen is waiting for one.
onRateLimitPause(() => {
  const isWaitedFor = queryClient
    .getQueryCache()
    .getAll()
    .some((query) => query.isActive() && query.state.data === undefined && !query.meta?.silent);
  if (isWaitedFor) tellRateLimitPause();
});

// The app may be killed in the background, so don't wait for the persister's throttle.
AppState.addEventListener('change', (state) => {
  if (state !== 'active') void asyncStoragePersister.flush();
});
