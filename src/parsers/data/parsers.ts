import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { verifyDeletion, verifyWrite } from '@/core/api/writeOutcome';
import { changeItem, removeItem } from '@/core/cache/listChanges';
import { LIST_FRESH_MS } from '@/core/cache/listFreshness';
import { optimisticWrite, useOptimisticData } from '@/core/cache/optimisticWrite';
import { isDeepEqual } from '@/core/isDeepEqual';
import { runInAccountQueue } from '@/core/session/runInAccountQueue';
import { accountDraftStore, deleteDraft } from '@/drafts/draftStore';
import { PERSONAL_SCOPE, trashKey } from '@/garage/data/scope/garageScope';
import type { Parser } from '@/records/parsers';
import { monitorParserCompletion } from './monitorParserCompletion';
import { loadParsers, parsersKey, readParser } from './parserRecords';

/**
 * The account's parsers. Those that are running, as far as the list tells, are polled until they have
 * ended.
 */
export function useParsersList() {
  const client = useQueryClient();
  const query = useQuery({
    queryKey: parsersKey,
    queryFn: ({ signal }) => loadParsers(signal),
    // The persisted list doesn't know how a run went during which the app was closed.
    refetchOnMount: 'always',
    refetchOnWindowFocus: false,
    staleTime: LIST_FRESH_MS,
  });
  const { data: stored } = query;
  useEffect(() => {
    for (const parser of stored ?? []) {
      if (parser.last_status === 'running') monitorParserCompletion(client, parser.id);
    }
  }, [client, stored]);
  return { ...query, data: useOptimisticData(parsersKey, stored) };
}

const getUpdateQueue = (id: string) => `parser:${id}`;

/** Resolves once the service has answered all changes of the parser that are under way. */
export const finishParserUpdates = (id: string) =>
  runInAccountQueue(getUpdateQueue(id), async () => {});

type ParserChange = { id: string; patch: Partial<Parser> };

/** Doesn't tell failures; the screen does. */
export function useUpdateParser() {
  const client = useQueryClient();
  return useMutation({
    mutationKey: ['parsers', 'update'],
    meta: { callerTellsError: true },
    mutationFn: ({ id, patch }: ParserChange) => {
      const findResult = async () =>
        (await loadParsers()).find(
          (parser) => parser.id === id && isDeepEqual({ ...parser, ...patch }, parser),
        );
      const write = async () =>
        validateReply((await api.patch(`/parsers/${id}`, patch)).data, readParser);
      return optimisticWrite(
        client,
        parsersKey,
        changeItem<Parser>(id, patch),
        // One after the other, so that a switch flipped twice ends as the user left it.
        () => runInAccountQueue(getUpdateQueue(id), () => verifyWrite(write(), findResult)),
        (parser) => changeItem<Parser>(id, parser),
      );
    },
  });
}

export function useDeleteParser() {
  const client = useQueryClient();
  return useMutation({
    meta: { errorTitle: 'Парсер не удалён' },
    mutationFn: (id: string) => {
      const isGone = async () => !(await loadParsers()).some((parser) => parser.id === id);
      return optimisticWrite(client, parsersKey, removeItem(id), () =>
        verifyDeletion(api.delete(`/parsers/${id}`), isGone),
      );
    },
    onSuccess: (_reply, id) => void deleteDraft(accountDraftStore('parser'), id),
    onSettled: () => void client.invalidateQueries({ queryKey: trashKey(PERSONAL_SCOPE) }),
  });
}
