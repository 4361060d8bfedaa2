import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { changeItem, removeItem } from '@/core/cache/listChanges';
import { useWithWrites, writeAhead } from '@/core/cache/writeAhead';
import { isSame } from '@/core/isSame';
import { api } from '@/core/service/api';
import { arrived } from '@/core/service/arrivals';
import { replyOrLook } from '@/core/service/outcome';
import { assertAccountSession, captureAccountSession } from '@/core/session/accountSession';
import { inTurn } from '@/platform/store/inTurn';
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
  return { ...query, data: useWithWrites(parsersKey, stored) };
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
          (parser) => parser.id === id && isSame({ ...parser, ...patch }, parser),
        );
      const write = async () => {
        assertAccountSession(session);
        return arrived((await api.patch(`/parsers/${id}`, patch)).data, readParser);
      };
      return writeAhead(
        client,
        parsersKey,
        changeItem<Parser>(id, patch),
        // A switch flipped to and fro must end as it was left.
        () => inTurn(`parser:${id}`, () => replyOrLook(write(), look)),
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
      return writeAhead(client, parsersKey, removeItem(id), () =>
        replyOrLook<unknown>(api.delete(`/parsers/${id}`), look),
      );
    },
  });
}
