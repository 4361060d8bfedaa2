import { useMutation, useMutationState, useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { isOutcomeUnknown, runRepeatable, verifyWrite } from '@/core/api/writeOutcome';
import { changeItem } from '@/core/cache/listChanges';
import { optimisticWrite } from '@/core/cache/optimisticWrite';
import { changeCached } from '@/core/cache/refetchOutdated';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { humanizeVkError } from '@/core/errors/errorTexts';
import { tellError } from '@/core/errors/tellError';
import { assertAccountSession, captureAccountSession } from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import { refetchNewPosts } from '@/garage/data/garageList';
import { fireShowAllGroups, fireShowOwnGarage } from '@/navigation/navigationEvents';
import { utcNow } from '@/records/idsAndTimes';
import type { Parser, ParserRunResult } from '@/records/parsers';
import { recordReader, texts } from '@/records/recordReader';
import { serviceNow } from '@/records/serviceClock';
import { pluralForm, pluralize } from '@/ui/format/formatNumber';
import { monitorParserCompletion } from './monitorParserCompletion';
import { loadParsers, parsersKey, readParser, showRun } from './parserRecords';
import { parserStatusLabel } from './parserTexts';

/** `created_count` is missing if the reply was lost and the list of parsers had to tell the outcome. */
type Outcome = Pick<ParserRunResult, 'parser' | 'unchanged' | 'errors'> & {
  created_count?: number;
};

const readOutcome = recordReader<Outcome>(({ parser }) => readParser(parser), {
  parser: (parser) => readParser(parser) as Parser,
  created_count: 0,
  unchanged: false,
  errors: texts,
});

const mayHaveAdded = ({ parser: { last_status }, created_count }: Outcome): boolean =>
  last_status === 'running' || (created_count ?? Number(last_status === 'success')) > 0;

function tellOutcome({ parser, created_count: created, unchanged, errors }: Outcome) {
  const { is_snapshot, last_status } = parser;
  if (unchanged || last_status === 'skipped') {
    toast.info(
      is_snapshot
        ? 'Афиша не изменилась с прошлого запуска'
        : 'Контент не изменился с прошлого запуска.',
    );
  } else if (errors.length > 0) {
    const reasons = [...new Set(errors.map(humanizeVkError))];
    const summary = `Парсинг: ошибок ${errors.length}. Создано: ${created ?? 0}`;
    // An event listing has at most one for each community; any other source can have one for each post.
    toast.error((is_snapshot ? reasons : [summary, ...reasons.slice(0, 2)]).join('\n'));
  } else if (last_status === 'running' || last_status === 'failed' || created === undefined) {
    const show = { running: toast.info, failed: toast.error }[last_status as string];
    (show ?? toast.success)(`Статус: ${parserStatusLabel(last_status)}`);
  } else {
    toast.success(
      is_snapshot
        ? `${pluralForm(created, 'Создана', 'Создано')} ${pluralize(created, 'запись', 'записи', 'записей')} (по одной на группу)`
        : `Парсинг завершён: создано ${created}`,
    );
  }
}

/** A run that has lasted longer is stuck, and may be started again. */
const LONGEST_RUN_MS = 5 * 60_000;

const isRunning = ({ last_status, last_run }: Parser) =>
  last_status === 'running' && serviceNow() - Date.parse(last_run ?? '') < LONGEST_RUN_MS;

type Run = {
  id: string;
  /**
   * Called with the freshly loaded parser before it runs, and the community that it runs for without any of its own;
   * false cancels the run. "asked" means that the user had to confirm something: the parser may have changed again by
   * then, so it is reloaded and this is called once more.
   */
  mayRun?: (parser: Parser, activeGroupId: string | null) => Promise<boolean | 'asked'>;
};

const runKey = ['parsers', 'run'];

/** Ids of the parsers whose run request is pending. */
export const useRunningParsers = (): string[] =>
  useMutationState({
    filters: { mutationKey: runKey, status: 'pending' },
    select: ({ state }) => (state.variables as Run).id,
  });

/** Runs a parser once and shows the outcome in a toast, whatever screen is open by then. */
export function useRunParser() {
  const client = useQueryClient();
  const { activeGroupId, withActiveGroupSynced } = useActiveGroup();
  return useMutation({
    mutationKey: runKey,
    meta: { silent: true },
    mutationFn: (requested: Run) =>
      runRepeatable(`run ${requested.id}`, async () => {
        const { id, mayRun } = requested;
        // The user can confirm a second run before the request of the first is sent: only the first counts.
        const runs = client.getMutationCache().findAll({ mutationKey: runKey, status: 'pending' });
        const first = runs.map(({ state }) => state.variables as Run).find((run) => run.id === id);
        if (first !== requested) return;
        const session = captureAccountSession();
        let parser: Parser | undefined;
        let answer: boolean | 'asked' = true;
        do {
          parser = (await loadParsers()).find((each) => each.id === id);
          assertAccountSession(session);
          if (parser && isRunning(parser)) {
            changeCached<Parser[]>(client, parsersKey, showRun(parser));
            return tellOutcome({ parser, unchanged: false, errors: [] });
          }
          if (parser && mayRun) answer = await mayRun(parser, activeGroupId);
          assertAccountSession(session);
        } while (answer === 'asked');
        if (!answer) return;

        const before = parser?.last_run ?? null;
        const send = async () =>
          validateReply((await api.post(`/parsers/${id}/run-now`)).data, readOutcome);
        const run = () => (parser?.default_groups.length ? send() : withActiveGroupSynced(send));
        const findOutcome = async (): Promise<Outcome | undefined> => {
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
            () => verifyWrite(run(), findOutcome),
            (reply) => showRun(reply.parser),
          );
          assertAccountSession(session);
          if (mayHaveAdded(outcome)) showNewPosts(outcome.parser, activeGroupId);
          if (outcome.parser.last_status === 'running') monitorParserCompletion(client, id, before);
          tellOutcome(outcome);
        } catch (error) {
          // After a gateway timeout the run may still start.
          if (!isCancel(error) && isOutcomeUnknown(error))
            monitorParserCompletion(client, id, before);
          throw error;
        } finally {
          refetchNewPosts(client);
        }
      }),
    onError: (error) => tellError(error, 'Парсер не запущен'),
  });
}

/** Without communities of its own, a parser works for the active one. */
function showNewPosts({ default_groups }: Parser, activeGroupId: string | null) {
  const groups = default_groups.map((group_id) => ({ group_id }));
  const isElsewhere = groups.length > 0 && !findCommunity(groups, activeGroupId ?? '');
  if (isElsewhere) fireShowAllGroups();
  else fireShowOwnGarage();
}
