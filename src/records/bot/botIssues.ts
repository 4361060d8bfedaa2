import { isObject } from '../recordReader';
import { type BotConfigV2, BotConfigV2Schema } from './bot';
import type { BotScenario, BotStep } from './botScenario';

/** `field` is a path in which ids stand for positions, such as "scenarios.menu_2.steps.q_1.prompt". */
export type BotIssue = { field: string; message: string };

/** The words of the validation and those of the screens. The order matters: each also matches inside longer words. */
const REWORDED = [
  ['сценариев', 'кнопок'],
  ['сценариями', 'кнопками'],
  ['сценарии', 'кнопки'],
  ['сценария', 'кнопки'],
  ['сценарию', 'кнопке'],
  ['сценарий', 'кнопка'],
  ['ветками', 'кнопками'],
  ['веток', 'кнопок'],
  ['ветки', 'кнопки'],
  ['ветку', 'кнопку'],
  ['ветка', 'кнопка'],
  ['итогами', 'ответами'],
  ['итогов', 'ответов'],
  ['итогом', 'ответом'],
  ['итога', 'ответа'],
  ['итогу', 'ответу'],
  ['итог', 'ответ'],
  ['узлов', 'шагов'],
  ['узла', 'шага'],
  ['узел', 'шаг'],
] as const;

export const humanizeBotIssue = (message: string): string =>
  REWORDED.reduce((text, [from, to]) => text.replace(new RegExp(from, 'gi'), to), message);

/** What keeps the bot from being saved, as the constructor shows it. */
export function localIssues(config: BotConfigV2): BotIssue[] {
  const issues = (BotConfigV2Schema.safeParse(config).error?.issues ?? []).map(
    ({ path, message }) => ({
      field: botIssuePath(path.join('.'), config),
      message: humanizeBotIssue(message),
    }),
  );
  for (const { id, in_menu, outcome } of config.scenarios) {
    if (in_menu || (outcome.kind !== 'suggest' && outcome.kind !== 'topic')) continue;
    const field = `scenarios.${id}.outcome.kind`;
    if (issues.some((issue) => issue.field === field)) continue;
    issues.push({ field, message: 'Ответы некуда сохранить — выберите Гараж или Прислать вам' });
  }
  return issues;
}

/** Where an issue is, and its message with the names that the user gave to that place. */
export function issueLocation(config: BotConfigV2, { field, message }: BotIssue) {
  const [, scenarioKey, , stepKey] = field.split('.');
  const scenario: BotScenario | undefined = findEntry(config.scenarios, scenarioKey);
  const step: BotStep | undefined = scenario && findEntry(scenario.steps, stepKey);
  const place = scenario && [
    `Кнопка «${scenario.label}»`,
    step && `вопрос ${scenario.steps.indexOf(step) + 1}`,
  ];
  const text = humanizeBotIssue(message);
  return {
    scenario,
    step,
    description: place ? `${place.filter(Boolean).join(', ')}: ${text}` : text,
  };
}

const findEntry = <T extends { id: string }>(entries: readonly T[], key: string | undefined) =>
  entries.find(({ id }) => id === key) ?? entries.find((_, index) => String(index) === key);

/** Replaces positions in a path, also in one as the service words it, by the ids of what stands there. */
export function botIssuePath(path: string, config: unknown): string {
  const parts = path.split(/\s*→\s*|\./).filter(Boolean);
  while (['body', 'config', 'bot'].includes(parts[0] ?? '')) parts.shift();
  // The position of version 2 in the service's union of both versions.
  if (parts[0] === '2' && /^(scenarios|greeting|rev|version)$/.test(parts[1] ?? '')) parts.shift();

  let node: unknown = config;
  return parts
    .map((part) => {
      if (Array.isArray(node)) {
        node = /^\d+$/.test(part) ? node[Number(part)] : node.find((entry) => entry?.id === part);
        return (node as { id?: string } | undefined)?.id ?? part;
      }
      node = isObject(node) && Object.hasOwn(node, part) ? node[part] : undefined;
      return part;
    })
    .join('.');
}

/** The step that a path points into. */
export function botStepTarget(path: string) {
  const [, scenarioId, stepId] =
    /^scenarios\.([a-z0-9_]+)\.steps\.([a-z0-9_]+)(?:\.|$)/.exec(path) ?? [];
  return scenarioId && stepId ? { scenarioId, stepId } : null;
}
