import { useQuery } from '@tanstack/react-query';
import { createContext, type ReactNode, use, useState } from 'react';
import { createEvent } from '@/core/events/createEvent';
import type { BotConfigV2 } from '@/records/bot/bot';
import type { FlowResponseV2 } from '@/records/bot/botRuns';
import { botFlowError } from './botErrors';
import { loadBotFlow } from './botRequests';
import { useBotConfigDraft } from './useBotConfigDraft';

type BotFlow = {
  flow?: FlowResponseV2;
  loading: boolean;
  /** Empty when there is none. */
  error: string;
  /** Tells the listeners that the user has finished editing a field. */
  commitField?: (path: string) => void;
  subscribeCommit?: (listener: (path: string) => void) => () => void;
  retry?: () => void;
};

export const BotFlowContext = createContext<BotFlow>({ loading: false, error: '' });

export const useBotFlow = () => use(BotFlowContext);

/** Lets the configuration settle before the request. */
const DELAY_MS = 350;

type Props = { groupId: string; children: ReactNode };

/**
 * Loads the service's hints for the texts of a bot, once for the bot's screen: edits don't reload them. Give it a `key`
 * when the community can change.
 */
export function BotFlowProvider({ groupId, children }: Props) {
  const { cfg } = useBotConfigDraft(groupId);
  const [held, setHeld] = useState<{ config: BotConfigV2; attempt: number }>();
  if (!held && cfg) setHeld({ config: cfg, attempt: 0 });
  const [commits] = useState(() => createEvent<[path: string]>());

  const hints = useQuery({
    queryKey: ['bot-flow', groupId, held?.attempt],
    queryFn: async ({ signal }) => {
      await new Promise((resolve) => setTimeout(resolve, DELAY_MS));
      return loadBotFlow(groupId, { config: (held as NonNullable<typeof held>).config }, signal);
    },
    enabled: held !== undefined,
    retry: false,
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
    meta: { silent: true },
  });

  const value: BotFlow = {
    flow: hints.data,
    loading: hints.isFetching,
    error:
      hints.error && !hints.isFetching
        ? botFlowError(
            hints.error,
            'Не удалось загрузить подсказки. Проверьте соединение и поля бота.',
          )
        : '',
    commitField: commits.fire,
    subscribeCommit: commits.listen,
    retry: () =>
      cfg &&
      setHeld(({ attempt } = { attempt: 0, config: cfg }) => ({
        config: cfg,
        attempt: attempt + 1,
      })),
  };
  return <BotFlowContext value={value}>{children}</BotFlowContext>;
}
