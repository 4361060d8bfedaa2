import { useMutation, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/service/api';
import { arrived } from '@/core/service/arrivals';
import { refusalStatus, replyOrLook } from '@/core/service/outcome';
import type { Parser, ParserCreate } from '@/records/parsers';
import { loadParsers, parsersKey, readParser } from './parserRecords';

/** What was sent to make one parser without a sure answer, and which there were before. */
export type Attempts = {
  sent: ParserCreate[];
  known: string[];
  /** The app has ended since. */
  isFromBefore?: boolean;
};

type NewParser = {
  body: ParserCreate;
  attempts: Attempts;
  /** Keeps the attempts before the request leaves, should the app end meanwhile. */
  secure?: () => Promise<void>;
};

const isMadeOf = (parser: Parser) => (body: ParserCreate) =>
  parser.parser_type === body.parser_type &&
  parser.source_url === (body.source_url ?? null) &&
  parser.keyword === (body.keyword ?? null) &&
  // The service names a wall's parser itself.
  (body.name === '' || parser.name === body.name);

export async function findMade({ sent, known }: Attempts): Promise<Parser | undefined> {
  return (await loadParsers()).find(
    (parser) => !known.includes(parser.id) && sent.some(isMadeOf(parser)),
  );
}

/**
 * Makes the one parser of a form. A request without a reply may have made it, so when "Создать" is pressed
 * again, that one is looked for first and takes over what the form holds by then.
 */
async function make({ body, attempts, secure }: NewParser): Promise<Parser> {
  const isOther = ({ name, source_url, keyword }: ParserCreate) =>
    name !== body.name && (source_url !== body.source_url || keyword !== body.keyword);
  // Written over what was left from before: the earlier one stays.
  if (attempts.isFromBefore && attempts.sent.every(isOther)) attempts.sent = [];
  attempts.isFromBefore = false;
  const made = attempts.sent.length > 0 ? await findMade(attempts) : undefined;
  if (made) {
    const { name, ...rest } = body;
    const change = { source_url: null, keyword: null, cron: null, ...rest, ...(name && { name }) };
    return arrived((await api.patch(`/parsers/${made.id}`, change)).data, readParser);
  }
  if (attempts.sent.length === 0) {
    const all = await loadParsers();
    attempts.known = all.map(({ id }) => id);
  }
  attempts.sent.push(body);
  await secure?.();
  const post = async () => arrived((await api.post('/parsers', body)).data, readParser);
  try {
    return await replyOrLook(post(), () => findMade(attempts));
  } catch (error) {
    if (refusalStatus(error) !== undefined) attempts.sent.pop();
    throw error;
  }
}

export function useCreateParser() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (parser: NewParser) => make(parser),
    onSuccess: async (parser) => {
      await client.cancelQueries({ queryKey: parsersKey });
      client.setQueryData<Parser[]>(parsersKey, (all = []) => [
        ...all.filter(({ id }) => id !== parser.id),
        parser,
      ]);
    },
    onSettled: () => {
      void client.invalidateQueries({ queryKey: parsersKey });
    },
  });
}
