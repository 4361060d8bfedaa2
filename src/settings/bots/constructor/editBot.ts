import type { BotConfigV2 } from '@/records/bot/bot';
import type { BotOption, BotReply, BotScenario, BotStep } from '@/records/bot/botScenario';
import { freshId } from '@/records/bot/freshId';
import { AD_STEP_IDS } from '@/records/bot/validateBotV2';
import { pluralize } from '@/ui/format/formatNumber';
import { makeFrom } from '../../form/firstBase';
import { type OfferedStepKind, STEP_TYPES } from './botTables';

// Each edit returns a new configuration. What it doesn't change keeps its identity, so that rows aren't rendered again.

export const MAX_SCENARIOS = 24;
export const MAX_STEPS = 10;
const MAX_DEPTH = 2;

type Entry = { id: string };
const getIds = (entries: readonly Entry[]) => entries.map(({ id }) => id);
const patchEntry = <T extends Entry>(entries: T[], id: string, change: (entry: T) => T): T[] =>
  entries.map((entry) => (entry.id === id ? change(entry) : entry));

export const findScenario = ({ scenarios }: BotConfigV2, id: string) =>
  scenarios.find((scenario) => scenario.id === id);

export function newStep(kind: OfferedStepKind, { steps }: BotScenario): BotStep {
  const { example } = STEP_TYPES.find((type) => type.kind === kind) as (typeof STEP_TYPES)[number];
  const taken = steps.flatMap(({ options }) => getIds(options ?? []));
  const yes = newOption('Да', taken);
  return {
    id: freshId('q', getIds(steps)),
    kind,
    prompt: example,
    optional: false,
    options: kind === 'choice' ? [yes, newOption('Нет', [...taken, yes.id])] : null,
  };
}

const newOption = (label: string, taken: readonly string[]): BotOption => ({
  id: freshId('o', taken),
  label,
  // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
  then: 'next',
});

/** What a button answers until the user writes something else. */
export const STANDARD_REPLY: BotReply = { reply: 'Спасибо за ответ!' };

/** A button with one question, or with `isButton` false a nested list. It isn't part of the bot yet. */
export function newCustom({ scenarios }: BotConfigV2, isButton = true): BotScenario {
  const scenario: BotScenario = {
    id: freshId(isButton ? 'menu' : 'list', getIds(scenarios)),
    label: isButton ? 'Своя кнопка' : 'Ещё вопросы',
    emoji: null,
    enabled: false,
    template: 'custom',
    in_menu: isButton,
    intro: null,
    privacy_notice: null,
    price: null,
    steps: [],
    outcome: { kind: 'admin', link: null },
    final_text: null,
    legacy_v1: null,
  };
  return { ...scenario, steps: [newStep('text', scenario)] };
}

/**
 * A button made from a template, switched off. It gets an id of its own, because a merge would take it for an earlier
 * button from the same template. Only the advertising request keeps its id: a bot can't have two.
 */
export function newFromTemplate({ scenarios }: BotConfigV2, template: BotScenario): BotScenario {
  const taken = getIds(scenarios);
  const keepsId = template.template === 'ad' && !taken.includes(template.id);
  return makeFrom({
    ...template,
    id: keepsId ? template.id : freshId(template.template, taken),
    enabled: false,
    legacy_v1: null,
  });
}

export const addScenario = (config: BotConfigV2, scenario: BotScenario): BotConfigV2 => ({
  ...config,
  scenarios: [...config.scenarios, scenario],
});

export const patchScenario = (
  config: BotConfigV2,
  id: string,
  patch: Partial<BotScenario>,
): BotConfigV2 => ({
  ...config,
  scenarios: patchEntry(config.scenarios, id, (scenario) => ({ ...scenario, ...patch })),
});

export function patchStep(
  config: BotConfigV2,
  scenarioId: string,
  stepId: string,
  patch: Partial<BotStep>,
): BotConfigV2 {
  const scenario = findScenario(config, scenarioId);
  if (!scenario) return config;
  const steps = patchEntry(scenario.steps, stepId, (step) => ({ ...step, ...patch }));
  return patchScenario(config, scenarioId, { steps });
}

/** Adds a question. Answers can't go to where only buttons without questions lead, so those come to the administrator. */
export function addStep(config: BotConfigV2, scenarioId: string, step: BotStep): BotConfigV2 {
  const scenario = findScenario(config, scenarioId);
  if (!scenario) return config;
  const keepsOutcome = !['suggest', 'topic', 'none'].includes(scenario.outcome.kind);
  return patchScenario(config, scenarioId, {
    steps: [...scenario.steps, step],
    ...(!keepsOutcome && { outcome: { kind: 'admin', link: null } }),
  });
}

/** The marking of advertisements needs these questions as they are. */
export const isLockedStep = ({ template }: BotScenario, { id }: BotStep) =>
  template === 'ad' && AD_STEP_IDS.includes(id);

/** A question of an advertising request jumps over those about the advertiser, which must follow each other. */
function stepDestination({ template, steps }: BotScenario, index: number, by: number): number {
  const target = steps[index + by]?.id;
  const past = by > 0 ? ['ad_type', 'ad_name'] : ['ad_name', 'ad_type'];
  if (template !== 'ad' || target !== past[0]) return index + by;
  return steps.findIndex(({ id }) => id === past[1]);
}

export function canMoveStep(scenario: BotScenario, index: number, by: number): boolean {
  const step = scenario.steps[index];
  const isInList = scenario.steps[stepDestination(scenario, index, by)] !== undefined;
  return step !== undefined && isInList && !isLockedStep(scenario, step);
}

export function moveStep(config: BotConfigV2, scenarioId: string, index: number, by: number) {
  const scenario = findScenario(config, scenarioId);
  if (!scenario || !canMoveStep(scenario, index, by)) return config;
  const steps = [...scenario.steps];
  steps.splice(stepDestination(scenario, index, by), 0, ...steps.splice(index, 1));
  return patchScenario(config, scenarioId, { steps });
}

/** Swaps a button with its neighbour in the menu; nested lists keep their places. */
export function moveMenu(config: BotConfigV2, id: string, by: number): BotConfigV2 {
  const menu = config.scenarios.filter(({ in_menu }) => in_menu);
  const index = menu.findIndex((button) => button.id === id);
  const [moved, other] = [menu[index], menu[index + by]];
  if (!moved || !other) return config;
  const scenarios = config.scenarios.map((each) =>
    each === moved ? other : each === other ? moved : each,
  );
  return { ...config, scenarios };
}

/** The id of the nested list that an option leads to. */
export const jumpTarget = ({ then }: BotOption): string | undefined =>
  typeof then === 'object' && 'scenario' in then ? then.scenario : undefined;

const jumpTargets = ({ steps }: BotScenario) =>
  steps.flatMap(({ options }) => (options ?? []).flatMap((option) => jumpTarget(option) ?? []));

/** The ids of a scenario and of all nested lists that it leads to. */
export function descendants(config: BotConfigV2, id: string, found = new Set<string>()) {
  if (found.has(id)) return found;
  found.add(id);
  const scenario = findScenario(config, id);
  for (const target of scenario ? jumpTargets(scenario) : []) descendants(config, target, found);
  return found;
}

/** The menu button that leads to a nested list, or the button itself. */
export const findMenuButton = (config: BotConfigV2, id: string) =>
  config.scenarios.find((button) => button.in_menu && descendants(config, button.id).has(id));

/** Removes the nested lists that no button leads to any more. */
function pruneDetached(config: BotConfigV2): BotConfigV2 {
  const reached = new Set<string>();
  for (const { id, in_menu } of config.scenarios) if (in_menu) descendants(config, id, reached);
  return { ...config, scenarios: config.scenarios.filter(({ id }) => reached.has(id)) };
}

export function deleteStep(config: BotConfigV2, scenarioId: string, stepId: string): BotConfigV2 {
  const scenario = findScenario(config, scenarioId);
  const step = scenario?.steps.find(({ id }) => id === stepId);
  if (!scenario || !step || isLockedStep(scenario, step)) return config;
  const steps = scenario.steps.filter((each) => each !== step);
  return pruneDetached(patchScenario(config, scenarioId, { steps }));
}

export const deleteMenu = (config: BotConfigV2, id: string): BotConfigV2 =>
  pruneDetached({ ...config, scenarios: config.scenarios.filter((button) => button.id !== id) });

/** The place of a question's buttons. */
type StepPlace = { scenarioId: string; stepId: string };

function changeOptions(
  config: BotConfigV2,
  { scenarioId, stepId }: StepPlace,
  change: (options: BotOption[]) => BotOption[],
): BotConfigV2 {
  const step = findScenario(config, scenarioId)?.steps.find(({ id }) => id === stepId);
  if (!step) return config;
  const options = change(step.options ?? []);
  return pruneDetached(patchStep(config, scenarioId, stepId, { options }));
}

export const setOption = (
  config: BotConfigV2,
  place: StepPlace,
  id: string,
  patch: Partial<BotOption>,
) =>
  changeOptions(config, place, (options) =>
    patchEntry(options, id, (option) => ({ ...option, ...patch })),
  );

export const deleteOption = (config: BotConfigV2, place: StepPlace, id: string) =>
  changeOptions(config, place, (options) => options.filter((option) => option.id !== id));

export function addOption(config: BotConfigV2, place: StepPlace): BotConfigV2 {
  const { steps = [], outcome } = findScenario(config, place.scenarioId) ?? {};
  const option = newOption(
    'Новый вариант',
    steps.flatMap(({ options }) => getIds(options ?? [])),
  );
  // Without an outcome every button of the last question has to answer by itself.
  const answers = outcome?.kind === 'none' && steps.at(-1)?.id === place.stepId;
  return changeOptions(config, place, (options) => [
    ...options,
    // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
    answers ? { ...option, then: STANDARD_REPLY } : option,
  ]);
}

/** Adds a nested list together with the way to it: a list that nothing leads to would be removed again. */
export const addNestedList = (
  config: BotConfigV2,
  place: StepPlace,
  optionId: string,
  list: BotScenario,
) =>
  // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
  setOption(addScenario(config, list), place, optionId, { then: { scenario: list.id } });

/** How many jumps lead from the menu to a scenario, by the longest way. */
export function nestingDepth(config: BotConfigV2, id: string): number {
  const measure = (from: string, road: readonly string[]): number => {
    if (from === id) return road.length;
    const scenario = road.includes(from) ? undefined : findScenario(config, from);
    const targets = scenario ? jumpTargets(scenario) : [];
    return Math.max(-1, ...targets.map((target) => measure(target, [...road, from])));
  };
  const buttons = config.scenarios.filter(({ in_menu }) => in_menu);
  return Math.max(0, ...buttons.map((button) => measure(button.id, [])));
}

export const canNest = (config: BotConfigV2, { id, template }: BotScenario) =>
  template !== 'ad' &&
  config.scenarios.length < MAX_SCENARIOS &&
  nestingDepth(config, id) < MAX_DEPTH;

export const questionCount = (count: number) => pluralize(count, 'вопрос', 'вопроса', 'вопросов');

/** Names the questions that an edit removes together with their lists; undefined when there are none. */
export function describeRemoved(
  before: BotConfigV2,
  after: BotConfigV2,
  words: [together: string, more: string] = ['Вместе с ним', 'ещё '],
): string | undefined {
  const removed = before.scenarios.filter(({ id }) => !findScenario(after, id));
  const count = removed.reduce((sum, { steps }) => sum + steps.length, 0);
  if (count === 0) return undefined;
  const verb = count % 10 === 1 && count % 100 !== 11 ? 'удалится' : 'удалятся';
  return `${words[0]} ${verb} ${words[1]}${questionCount(count)}.`;
}
