import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { logFailure } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import { runSerially } from '@/platform/store/runSerially';
import { api } from '../api/api';
import { verifyWrite } from '../api/writeOutcome';
import { type AccountSession, captureAccountSession } from '../session/accountSession';
import { isFromService, refreshSettings, type ShownSettings } from '../settings/settings';
import { SETTINGS_KEY } from '../settings/storedSettings';
import { useStableCallbacks } from '../useStableCallbacks';

/** The pause before a retry when the settings could not be fetched: it doubles with each. */
const FIRST_PAUSE_MS = 2000;
const LONGEST_PAUSE_MS = 60_000;

type Choice = { id: string; waitMs: number };

/** With the communities that they are for. */
type RunningRequests = Map<Promise<unknown>, string | null>;

export type WithActiveGroupSynced = <Reply>(send: () => Promise<Reply>) => Promise<Reply>;

/** Saves the active community on the service: only the last choice, and one request at a time. */
export function useActiveGroupPersistence() {
  const queryClient = useQueryClient();
  const [session] = useState(captureAccountSession);
  const [pending, setPending] = useState<Choice | null>(null);
  const [refusedId, setRefusedId] = useState<string>();
  /** Requests of `withActiveGroupSynced` without a reply yet: a choice of another community is sent after them. */
  const runningRequests = useRef<RunningRequests>(new Map());
  const { isSaved } = useStableCallbacks({
    isSaved(id: string): boolean {
      const settings = queryClient.getQueryState<ShownSettings>(SETTINGS_KEY);
      // The phone's copy can name this community although the service has another one by now.
      if (pending || !settings || !isFromService(settings)) return false;
      return settings.data?.active_group_id === id;
    },
  });

  useEffect(() => {
    if (!pending) return;
    const { id, waitMs } = pending;
    let isLast = true;

    async function save() {
      if (!isLast) return;
      const reply = await putChoice(id, session, runningRequests.current).catch(warn);
      // The request may have failed or its reply may be lost, so fetch what the service has now.
      const record = await refreshSettings(session).catch(warn);
      if (!isLast) return;
      const pause = Math.min(Math.max(2 * waitMs, FIRST_PAUSE_MS), LONGEST_PAUSE_MS);
      const next = record ? null : { id, waitMs: pause };
      // Keeps a newer choice that has not been rendered yet.
      setPending((latest) => (latest === pending ? next : latest));
      if (reply || !record || record.active_group_id === id) return;
      // Disconnected meanwhile, on another device: the provider names the community that takes over.
      if (!record.groups.some(({ group_id }) => group_id === id)) return;
      setRefusedId(id);
      if (record.active_group_id) {
        toast.error('Не удалось сменить сообщество. Выбор восстановлен.');
      }
    }
    let isStarted = false;
    function start() {
      if (isStarted) return;
      isStarted = true;
      void runSerially(getQueueKey(session), save);
    }
    const timer = setTimeout(start, waitMs);
    // In the background the app may be ended before the timer fires.
    const appState = AppState.addEventListener('change', start);
    return () => {
      isLast = false;
      clearTimeout(timer);
      appState.remove();
    };
  }, [pending, session]);

  return {
    /** The choice that the service has not confirmed yet. */
    pendingId: pending?.id,
    /** For the community `id`, which was on screen at the press. Another one may be there by now. */
    async withActiveGroupSynced<Reply>(
      send: () => Promise<Reply>,
      id: string | null,
      getShownId: () => string | null,
    ) {
      const { sent } = await runSerially(getQueueKey(session), async () => {
        if (id) {
          // Always, as another phone may have chosen another one just now. A lost reply must not keep the request back.
          await verifyWrite<unknown>(
            putChoice(id, session, runningRequests.current),
            async () => (await refreshSettings(session)).active_group_id === id || undefined,
          );
          const shownId = getShownId() ?? id;
          // Now what is on screen is a choice like any other, and the settings follow.
          if (shownId !== id || !isSaved(id)) {
            setPending((latest) => latest ?? { id: shownId, waitMs: 0 });
          }
        }
        const sent = send();
        const end = () => runningRequests.current.delete(sent);
        runningRequests.current.set(sent, id);
        sent.then(end, end);
        // Wrapped in an object, so that the queue doesn't wait for the reply.
        return { sent };
      });
      return sent;
    },
    /** The choice that the service has rejected: it isn't sent again. */
    refusedId,
    persistServer(id: string, waitMs = 0) {
      const isKnown = isSaved(id);
      setPending((current) => (current || !isKnown ? { id, waitMs } : null));
      setRefusedId(undefined);
    },
  };
}

const getQueueKey = ({ id }: AccountSession) => `active group:${id}`;

async function putChoice(
  group_id: string,
  session: AccountSession,
  runningRequests: RunningRequests,
) {
  const others = [...runningRequests].filter(([, id]) => id !== group_id);
  await Promise.allSettled(others.map(([request]) => request));
  return api.put(
    '/settings/active-group',
    { group_id },
    { _accountSession: session, _anyReply: true },
  );
}

const warn = (error: Error) => logFailure('Active community not saved:', error);
