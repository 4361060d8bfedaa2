import { useMutation, useMutationState, useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { api } from '@/core/api/api';
import { isOutcomeUnknown, verifyWrite } from '@/core/api/outcome';
import { validateReply } from '@/core/api/validateReply';
import { changeItem } from '@/core/cache/listChanges';
import { optimisticWrite } from '@/core/cache/optimisticWrite';
import { tellError } from '@/core/errors/tellError';
import { assertAccountSession, captureAccountSession } from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import { utcNow } from '@/records/idsAndTimes';
import type { Parser, ParserRunResult } from '@/records/parsers';
import { recordReader, texts } from '@/records/recordReader';
import { loadParsers, parsersKey, readParser } from './parserRecords';
import { parserStatusLabel } from './parserTexts';
import { refreshParserGarage, watchRun } from './watchRun';

/** `created_count` is missing when only the list of parsers could tell of the run. */
type Outcome = Pick<ParserRunResult, 'parser' | 'unchanged' | 'errors'> & {
  created_count?: number;
};

const readOutcome = recordReader<Outcome>(({ parser }) => readParser(parser), {
  parser: (parser) => readParser(parser) as Parser,
  created_count: 0,
  unchanged: false,
  errors: texts,
});

function tell({ parser, created_count: created, unchanged, errors }: Outcome) {
  const { is_snapshot, last_status } = parser;
  if (unchanged || last_status === 'skipped') {
    toast.info(
      is_snapshot
        ? 'Афиша не изменилась с прошлого запуска'
        : 'Контент не изменился с прошлого запуска.',
    );
  } else if (errors.length > 0) {
    toast.error(
      is_snapshot
        ? errors.join('\n')
        : `Парсинг: ошибок ${errors.length}. Создано: ${created ?? 0}`,
    );
  } else if (last_status === 'running' || last_status === 'failed' || created === undefined) {
    const show = { running: toast.info, failed: toast.error }[last_status as string];
    (show ?? toast.success)(`Статус: ${parserStatusLabel(last_status)}`);
  } else {
    toast.success(
      is_snapshot
        ? `Создано ${created} записей (по одной на группу)`
        : `Парсинг завершён: создано ${created}`,
    );
  }
}

/** A run that has lasted longer has got stuck, and may be started again. */
const LONGEST_RUN_MS = 5 * 60_000;

const isUnderWay = ({ last_status, last_run }: Parser) =>
  last_status === 'running' && Date.now() - Date.parse(last_run ?? '') < LONGEST_RUN_MS;

type Run = {
  id: string;
  /**
   * Asked with the parser as it is now, before it runs; false: leave it. When the user had to be asked, more
   * can have changed by the time he answers, so it is asked again.
   */
  mayRun?: (parser: Parser) => Promise<boolean | 'asked'>;
};

const runKey = ['parsers', 'run'];

/** The parsers whose run was asked for and not answered yet. */
export const useRunningParsers = (): string[] =>
  useMutationState({
    filters: { mutationKey: runKey, status: 'pending' },
    select: ({ state }) => (state.variables as Run).id,
  });

/** Runs a parser once and tells the outcome, wherever the user is by then. */
export function useRunParser() {
  const client = useQueryClient();
  return useMutation({
    mutationKey: runKey,
    meta: { silent: true },
    mutationFn: async (asked: Run) => {
      const { id, mayRun } = asked;
      // Two questions can be answered before the first run has reached the service.
      const runs = client.getMutationCache().findAll({ mutationKey: runKey, status: 'pending' });
      const first = runs.map(({ state }) => state.variables as Run).find((run) => run.id === id);
      if (first !== asked) return;
      const session = captureAccountSession();
      let parser: Parser | undefined;
      let answer: boolean | 'asked' = true;
      do {
        const all = await loadParsers();
        await client.cancelQueries({ queryKey: parsersKey });
        assertAccountSession(session);
        client.setQueryData(parsersKey, all);
        parser = all.find((each) => each.id === id);
        if (parser && isUnderWay(parser)) return tell({ parser, unchanged: false, errors: [] });
        if (parser && mayRun) answer = await mayRun(parser);
        assertAccountSession(session);
      } while (answer === 'asked');
      if (!answer) return;

      const before = parser?.last_run ?? null;
      const run = async () =>
        validateReply((await api.post(`/parsers/${id}/run-now`)).data, readOutcome);
      const look = async (): Promise<Outcome | undefined> => {
        const found = (await loadParsers()).find((each) => each.id === id);
        if (!found || found.last_run === before) return undefined;
        return { parser: found, unchanged: false, errors: [] };
      };
      try {
        const now = { last_status: 'running', last_run: utcNow() } as const;
        const outcome = await optimisticWrite(
          client,
          parsersKey,
          changeItem<Parser>(id, now),
          () => verifyWrite(run(), look),
          (reply) => changeItem<Parser>(id, reply.parser),
        );
        assertAccountSession(session);
        tell(outcome);
      } catch (error) {
        // It may still begin behind a gateway that gave up.
        if (!isCancel(error) && isOutcomeUnknown(error)) watchRun(client, id, before);
        throw error;
      } finally {
        void refreshParserGarage(client);
      }
    },
    onError: (error) => tellError(error),
  });
}
