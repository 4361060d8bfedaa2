/*
 * Creates a parser so that a retry after a lost reply doesn't leave a second one.
 * `createIdempotently` gets the rules for this from `parserCreateConfig`: how to load the list,
 * recognise a parser made from a body, create one and change one. `useCreateParser` then puts the
 * result into the cached list.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import {
  type CreateConfig,
  createIdempotently,
  type NewRecord,
} from '@/core/api/createIdempotently';
import { validateReply } from '@/core/api/validateReply';
import { changeCached } from '@/core/cache/refetchOutdated';
import type { Parser, ParserCreate } from '@/records/parsers';
import { loadParsers, parsersKey, readParser } from './parserRecords';

const readReply = ({ data }: { data: unknown }) => validateReply(data, readParser);

export const parserCreateConfig: CreateConfig<ParserCreate, Parser> = {
  listKey: parsersKey,
  load: () => loadParsers(),
  isCreatedFrom: (parser, body) =>
    parser.parser_type === body.parser_type &&
    parser.source_url === (body.source_url ?? null) &&
    parser.keyword === (body.keyword ?? null) &&
    // Without a name the service names a wall's parser itself.
    (body.name === '' || parser.name === body.name),
  isOtherRecord: (body, { name, source_url, keyword }) =>
    name !== body.name && (source_url !== body.source_url || keyword !== body.keyword),
  create: async (body) => readReply(await api.post('/parsers', body)),
  async change(id, { name, ...rest }) {
    // The nulls clear a source, keyword or cron that the body leaves out. An empty name isn't
    // sent.
    const change = { source_url: null, keyword: null, cron: null, ...rest, ...(name && { name }) };
    return readReply(await api.patch(`/parsers/${id}`, change));
  },
};

export function useCreateParser() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (parser: NewRecord<ParserCreate>) => createIdempotently(parser, parserCreateConfig),
    meta: { callerTellsError: true },
    onSuccess(parser) {
      // Filtered by id first, as the parser may already be listed.
      changeCached<Parser[]>(client, parsersKey, (all) => [
        ...all.filter(({ id }) => id !== parser.id),
        parser,
      ]);
    },
    onSettled: () => {
      // Also after an error: the service may have created the parser all the same.
      void client.invalidateQueries({ queryKey: parsersKey });
    },
  });
}
