import { MutationCache, QueryCache, type QueryMeta } from '@tanstack/react-query';
import { isAxiosError } from 'axios';
import { AppState } from 'react-native';
import { deleteDeviceItem, deviceKeys } from '@/platform/store/deviceStore';
import { onRateLimitPause, tellRateLimitPause } from '../api/rateLimit';
import { shouldNotifyError, showErrorNotification } from '../errors/errorNotice';
import { extractErrorMessage } from '../errors/errorTexts';
import {
  type AccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
  subscribeAccountSession,
} from '../session/accountSession';
import { cleanUp } from '../session/cleanUp';
import { deleteSettingsCopy } from '../settings/storedSettings';
import { createCachePersister } from './cachePersister';
import { SessionQueryClient } from './SessionQueryClient';

let notifyErrors = true;

/** Switches the system notices about failed requests on or off. */
export function setNotifyErrorsEnabled(on: boolean): void {
  notifyErrors = on;
}

function announceFailures(owner: AccountSession, title: string) {
  return (error: unknown, meta: QueryMeta | undefined) => {
    if (!notifyErrors || meta?.silent) return;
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
  const onMutationError = announceFailures(owner, 'Ошибка');
  return new SessionQueryClient(owner, {
    queryCache: new QueryCache({
      onError: (error, query) => onQueryError(error, query.meta),
    }),
    mutationCache: new MutationCache({
      onError: (error, _variables, _result, mutation) => onMutationError(error, mutation.meta),
    }),
    defaultOptions: {
      queries: {
        staleTime: 300_000,
        gcTime: 86_400_000,
        retry: (retries, error) => retries < 2 && isWorthRetrying(error),
        // A browser that believes it is offline would hold requests back without a word.
        networkMode: 'always',
      },
      mutations: { networkMode: 'always' },
    },
  });
}

/** The current account's cache and its copy on the device: read them where you use them. */
export let queryClient = createQueryClient(captureAccountSession());
export let asyncStoragePersister = createCachePersister(queryClient.owner);

export function getSessionCache() {
  return { queryClient, persister: asyncStoragePersister };
}

subscribeAccountSession(() => {
  const left = { queryClient, persister: asyncStoragePersister };
  const session = captureAccountSession();
  queryClient = createQueryClient(session);
  asyncStoragePersister = createCachePersister(session);
  void left.queryClient.cancelQueries();
  left.queryClient.clear();
  // No later sign-in can read them, and the copies hold the account's keys.
  cleanUp('Copies of the session', forgetCopies(left));
  cleanUp('Items of the session', forgetItems(left.queryClient.owner));
});

/** Forgets everything loaded, on the device too: what could not be drawn would end the next start as well. */
export async function forgetLoaded(): Promise<void> {
  queryClient.clear();
  await forgetCopies(getSessionCache());
}

async function forgetCopies({ queryClient, persister }: ReturnType<typeof getSessionCache>) {
  await Promise.all([persister.removeClient(), deleteSettingsCopy(queryClient.owner)]);
}

/** What was kept under `accountStorageKey`. */
async function forgetItems({ id, generation }: AccountSession) {
  if (generation === 0) return;
  const keys = await deviceKeys();
  await Promise.all(keys.filter((key) => key.endsWith(`:${id}`)).map(deleteDeviceItem));
}

// A badge's refusal holds up every load, so whoever waits for one on a screen hears why.
onRateLimitPause(() => {
  const isWaitedFor = queryClient
    .getQueryCache()
    .getAll()
    .some((query) => query.isActive() && query.state.data === undefined && !query.meta?.silent);
  if (isWaitedFor) tellRateLimitPause();
});

// People leave after half a minute, so what waits is written when the app goes away.
AppState.addEventListener('change', (state) => {
  if (state !== 'active') void asyncStoragePersister.flush();
});
