import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { api } from '@/core/api/api';
import { verifyWrite } from '@/core/api/outcome';
import { validateReply } from '@/core/api/validateReply';
import { changeItem, removeItem } from '@/core/cache/listChanges';
import { optimisticWrite, useOptimisticData } from '@/core/cache/optimisticWrite';
import { isDeepEqual } from '@/core/isDeepEqual';
import { assertAccountSession, captureAccountSession } from '@/core/session/accountSession';
import { runSerially } from '@/platform/store/runSerially';
import type { Parser } from '@/records/parsers';
import { loadParsers, parsersKey, readParser } from './parserRecords';
import { watchRun } from './watchRun';

/** The account's parsers. Whoever runs, as far as the list tells, is watched until it has ended. */
export function useParsersList() {
  const client = useQueryClient();
  const query = useQuery({
    queryKey: parsersKey,
    queryFn: ({ signal }) => loadParsers(signal),
    // The device's copy knows nothing of a run during which the app ended.
    refetchOnMount: 'always',
  });
  const { data: stored } = query;
  useEffect(() => {
    for (const parser of stored ?? []) {
      if (parser.last_status === 'running') watchRun(client, parser.id);
    }
  }, [client, stored]);
  return { ...query, data: useOptimisticData(parsersKey, stored) };
}

type ParserChange = { id: string; patch: Partial<Parser> };

export function useUpdateParser() {
  const client = useQueryClient();
  return useMutation({
    mutationKey: ['parsers', 'update'],
    mutationFn: ({ id, patch }: ParserChange) => {
      const session = captureAccountSession();
      const look = async () =>
        (await loadParsers()).find(
          (parser) => parser.id === id && isDeepEqual({ ...parser, ...patch }, parser),
        );
      const write = async () => {
        assertAccountSession(session);
        return validateReply((await api.patch(`/parsers/${id}`, patch)).data, readParser);
      };
      return optimisticWrite(
        client,
        parsersKey,
        changeItem<Parser>(id, patch),
        // A switch flipped to and fro must end as it was left.
        () => runSerially(`parser:${id}`, () => verifyWrite(write(), look)),
        (parser) => changeItem<Parser>(id, parser),
      );
    },
  });
}

export function useDeleteParser() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (id: string) => {
      const look = async () =>
        (await loadParsers()).some((parser) => parser.id === id) ? undefined : true;
      return optimisticWrite(client, parsersKey, removeItem(id), () =>
        verifyWrite<unknown>(api.delete(`/parsers/${id}`), look),
      );
    },
  });
}
