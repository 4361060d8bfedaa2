import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { toast } from '@/core/toast';
import { runSerially } from '@/platform/store/runSerially';
import type { Settings } from '@/records/settings/settings';
import { api } from '../api/api';
import { type AccountSession, captureAccountSession } from '../session/accountSession';
import { refreshSettings, SETTINGS_KEY } from '../settings/settings';

/** Between two tries to learn what the service holds. */
const RETRY_MS = 2000;

type Choice = { id: string; waitMs: number };

export type WithActiveGroupSynced = <Reply>(send: () => Promise<Reply>) => Promise<Reply>;

/** Takes the last choice of the active community to the service, in one request at a time. */
export function useActiveGroupPersistence() {
  const queryClient = useQueryClient();
  const [session] = useState(captureAccountSession);
  const [pending, setPending] = useState<Choice | null>(null);
  const [refusedId, setRefusedId] = useState<string>();
  /** What was sent under the choice that the service holds: it keeps that until they are through. */
  const underWay = useRef(new Set<Promise<unknown>>());

  useEffect(() => {
    if (!pending) return;
    const { id, waitMs } = pending;
    let isLast = true;

    async function save() {
      if (!isLast) return;
      const reply = await putChoice(id, session, underWay.current).catch(warn);
      // Whatever became of the request, what the service holds now counts.
      const record = await refreshSettings(session).catch(warn);
      if (!isLast) return;
      const next = record ? null : { id, waitMs: RETRY_MS };
      // A newer choice can have been made that is not drawn yet.
      setPending((latest) => (latest === pending ? next : latest));
      if (reply || !record || record.active_group_id === id) return;
      setRefusedId(id);
      if (record.active_group_id) {
        toast.error('Не удалось сменить сообщество. Выбор восстановлен.');
      }
    }
    const timer = setTimeout(() => void runSerially(turnOf(session), save), waitMs);
    return () => {
      isLast = false;
      clearTimeout(timer);
    };
  }, [pending, session]);

  return {
    /** The choice that the service is not known to have yet. */
    pendingId: pending?.id,
    async underChoice<Reply>(send: () => Promise<Reply>): Promise<Reply> {
      const { sent } = await runSerially(turnOf(session), async () => {
        if (pending) await putChoice(pending.id, session, underWay.current);
        const sent = send();
        const end = () => underWay.current.delete(sent);
        underWay.current.add(sent);
        sent.then(end, end);
        // Within an object the turn doesn't wait for the reply.
        return { sent };
      });
      return sent;
    },
    /** The service took none, so it is not offered this one again. */
    refusedId,
    persistServer(id: string, waitMs = 0) {
      const held = queryClient.getQueryData<Settings>(SETTINGS_KEY)?.active_group_id;
      setPending((current) => (current || id !== held ? { id, waitMs } : null));
      setRefusedId(undefined);
    },
  };
}

const turnOf = ({ id }: AccountSession) => `active group:${id}`;

async function putChoice(
  group_id: string,
  session: AccountSession,
  underWay: ReadonlySet<Promise<unknown>>,
) {
  await Promise.allSettled(underWay);
  return api.put('/settings/active-group', { group_id }, { _accountSession: session });
}

const warn = (error: Error) => console.warn('Active community not saved:', error.message);
