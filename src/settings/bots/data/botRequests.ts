import { queryOptions } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { listOf, validateReply } from '@/core/api/validateReply';
import type { BotConfigAny, BotConfigV2 } from '@/records/bot/bot';
import { effectiveBotConfig } from '@/records/bot/botConfig';
import {
  FlowResponseV2Schema,
  type SimulateRequest,
  type SimulateResponse,
  SimulationEffectSchema,
  SimulationMessageSchema,
} from '@/records/bot/botRuns';
import { BotScenarioSchema } from '@/records/bot/botScenario';
import { isObject, recordReader } from '@/records/recordReader';

const path = (groupId: string, name: string) => `/bot/${encodeURIComponent(groupId)}/${name}`;

/**
 * Loads the bot that the service offers a community without one of its own. It isn't held to the rules: the user can
 * only mend what he gets to see.
 */
export async function loadBotConfig(groupId: string, signal?: AbortSignal): Promise<BotConfigV2> {
  const { data } = await api.get<{ config?: BotConfigAny }>(path(groupId, 'config'), { signal });
  const bot = effectiveBotConfig({ bot: data?.config });
  if (bot) return bot;
  throw new Error('Не удалось загрузить настройки бота. Обновите сервер и повторите.');
}

/** Loads what the service knows about each text of the bot, such as its default. */
export async function loadBotFlow(
  groupId: string,
  body: { config: BotConfigV2 },
  signal?: AbortSignal,
) {
  const { data } = await api.post(path(groupId, 'flow'), body, { signal, _isRead: true });
  return validateReply(data, FlowResponseV2Schema);
}

const readSimulation = recordReader<SimulateResponse>(
  ({ state, data }) => typeof state === 'string' && isObject(data),
  {
    state: '',
    data: (data) => data as SimulateResponse['data'],
    messages: listOf(SimulationMessageSchema),
    effects: listOf(SimulationEffectSchema),
  },
);

/** Runs one turn of a test dialogue, which the service doesn't store. */
export async function simulateBot(groupId: string, request: SimulateRequest, signal?: AbortSignal) {
  const { data } = await api.post(path(groupId, 'simulate'), request, { signal, _isRead: true });
  return validateReply(data, readSimulation);
}

/** The ready-made buttons of the service. */
export const botTemplatesQuery = queryOptions({
  queryKey: ['bot-templates'],
  queryFn: async ({ signal }) =>
    validateReply((await api.get('/bot/templates', { signal })).data, listOf(BotScenarioSchema)),
  meta: { silent: true },
});
