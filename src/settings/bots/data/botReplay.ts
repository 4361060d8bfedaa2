import type { BotConfigV2 } from '@/records/bot/bot';
import type { SimulateRequest } from '@/records/bot/botRuns';

/**
 * The same for two bots that differ only in their texts. A test dialogue goes on after such an edit, and starts over
 * after any other.
 */
export function botStructuralKey(config: BotConfigV2 | null | undefined): string {
  if (!config) return '';
  const scenarios = config.scenarios.map(({ id, enabled, in_menu, template, outcome, steps }) => [
    ...[id, enabled, in_menu, template, outcome.kind],
    steps.map(({ id, kind, optional, options }) => [
      ...[id, kind, optional],
      options?.map(({ id, then }) => [
        id,
        typeof then === 'object' ? ('scenario' in then ? then : 'reply') : then,
      ]),
    ]),
  ]);
  return JSON.stringify(scenarios);
}

/** The same turn of a test dialogue with an edited bot. */
export function botReplayRequest(request: SimulateRequest, config: BotConfigV2): SimulateRequest {
  const data = (request.data ?? {}) as { snapshots?: Record<string, unknown> };
  const snapshots = Object.entries(data.snapshots ?? {}).map(([id, snapshot]) => [
    id,
    config.scenarios.find((scenario) => scenario.id === id) ?? snapshot,
  ]);
  return {
    ...request,
    config,
    data: { ...data, ...(data.snapshots && { snapshots: Object.fromEntries(snapshots) }) },
  };
}
