import {
  BotOutcomeKindSchema,
  type BotScenario,
  type BotStep,
  BotStepKindSchema,
  BotTemplateSchema,
} from './botScenario';
import { TOPIC_LINK_RE, VK_LINK_RE } from './botTexts';

type Path = (string | number)[];
type Report = (path: Path, message: string) => void;

/** The steps that every advertising request has, in this order. */
const AD_STEPS = [
  ['what', 'text'],
  ['materials', 'media'],
  ['ad_type', 'ad_type'],
  ['inn', 'inn'],
  ['ad_name', 'ad_name'],
] as const;
export const AD_STEP_IDS: readonly string[] = AD_STEPS.map(([id]) => id);
const SERVICE_KINDS = ['ad_type', 'inn', 'ad_name'];

export const MAX_MENU_BUTTONS = 8;
const MAX_TEXT_BYTES = 16_384;

/** Checks the rules that connect several fields, in the order in which users are told of them. */
export function validateBotV2(
  { scenarios }: { scenarios: readonly BotScenario[] },
  report: Report,
): void {
  for (const index of findRepeated(scenarios)) {
    report(['scenarios', index, 'id'], 'ID должен быть уникальным');
  }
  const findIndexes = (isIncluded: (scenario: BotScenario) => boolean) =>
    scenarios.flatMap((scenario, index) => (isIncluded(scenario) ? index : []));
  for (const index of findIndexes(({ in_menu }) => in_menu).slice(MAX_MENU_BUTTONS)) {
    report(['scenarios', index, 'in_menu'], 'В меню не больше 8 кнопок');
  }
  for (const index of findIndexes(({ template }) => template === 'ad').slice(1)) {
    report(['scenarios', index, 'template'], 'Рекламная кнопка может быть только одна');
  }

  const jumps: Jumps = new Map();
  for (const [index, scenario] of scenarios.entries()) {
    if (isNewer(scenario)) continue;
    const reportHere: Report = (path, message) => report(['scenarios', index, ...path], message);
    checkFields(scenario, reportHere);
    checkSteps(scenario, scenarios, reportHere, (path, to) => {
      const own = jumps.get(scenario.id) ?? [];
      jumps.set(scenario.id, [...own, { path: ['scenarios', index, ...path], to }]);
    });
    if (countTextBytes(scenario) > MAX_TEXT_BYTES && !originalFaq(scenario)) {
      reportHere([], 'Сумма текстов сценария превышает 16 КБ');
    }
    if (scenario.template === 'ad') checkAd(scenario, reportHere);
  }
  for (const id of new Set(scenarios.map(({ id }) => id))) checkNesting([id], jumps, report);
}

/** Only the service knows the rules for what this version doesn't know. */
const isNewer = ({ template, outcome, steps }: BotScenario): boolean =>
  !BotTemplateSchema.safeParse(template).success ||
  !BotOutcomeKindSchema.safeParse(outcome.kind).success ||
  steps.some(
    ({ kind, options }) =>
      !BotStepKindSchema.safeParse(kind).success ||
      options?.some(
        ({ then }) =>
          then !== 'next' && (typeof then !== 'object' || !('reply' in then || 'scenario' in then)),
      ),
  );

function findRepeated(entries: readonly { id: string }[]): number[] {
  const seen = new Set<string>();
  return entries.flatMap(({ id }, index) => {
    if (seen.has(id)) return index;
    seen.add(id);
    return [];
  });
}

function checkFields(scenario: BotScenario, report: Report) {
  const { template, price, privacy_notice, outcome, steps } = scenario;
  for (const index of findRepeated(steps)) {
    report(['steps', index, 'id'], 'ID должен быть уникальным');
  }
  if (price !== null && template !== 'ad') report(['price'], 'Цена допустима только у рекламы');
  if (privacy_notice !== null) {
    if (template !== 'ad') {
      report(['privacy_notice'], 'Уведомление о ПДн допустимо только у рекламы');
    } else if (!privacy_notice.trim()) {
      report(['privacy_notice'], 'Уведомление о ПДн нельзя удалить');
    }
  }
  const link = outcome.link ?? '';
  if (link && !VK_LINK_RE.test(link)) {
    report(['outcome', 'link'], 'Ссылка должна вести на vk.com или vk.ru');
  }
  if (outcome.kind === 'topic' && scenario.enabled && !TOPIC_LINK_RE.test(link)) {
    report(['outcome', 'link'], 'Нужна ссылка на тему vk.com/topic-…');
  }
  if (steps.length > 0 && (outcome.kind === 'suggest' || outcome.kind === 'topic')) {
    report(['outcome', 'kind'], 'Ответы нужно сохранить в Гараж или прислать вам');
  }
  if (outcome.kind === 'none' && !endsInReplies(scenario)) {
    report(['outcome', 'kind'], 'Без итога допустим только список с завершающими ответами');
  }
}

function endsInReplies({ template, in_menu, steps }: BotScenario): boolean {
  const last = steps.at(-1);
  return (
    last?.kind === 'choice' &&
    (last.options ?? []).every(({ then }) => typeof then === 'object' && 'reply' in then) &&
    (template === 'faq' || !in_menu)
  );
}

function checkSteps(
  scenario: BotScenario,
  scenarios: readonly BotScenario[],
  report: Report,
  onJump: (path: Path, to: string) => void,
) {
  const isAd = scenario.template === 'ad';
  const max = scenario.template === 'faq' ? 8 : 6;
  const min = originalFaq(scenario) ? 1 : 2;
  const optionIds = new Set<string>();

  for (const [index, { kind, options }] of scenario.steps.entries()) {
    const count = options?.length ?? 0;
    if (kind === 'choice') {
      if (count < min || count > max) {
        report(['steps', index, 'options'], `Нужно от 2 до ${max} вариантов`);
      }
    } else if (options !== null) {
      report(['steps', index, 'options'], 'Варианты допустимы только у шага с кнопками');
    }
    if (SERVICE_KINDS.includes(kind) && !isAd) {
      report(['steps', index, 'kind'], 'Служебный шаг допустим только у рекламы');
    }

    for (const [position, { id, then }] of (options ?? []).entries()) {
      const path = ['steps', index, 'options', position];
      if (optionIds.has(id)) {
        report([...path, 'id'], 'ID варианта должен быть уникальным в сценарии');
      }
      optionIds.add(id);
      if (typeof then !== 'object' || !('scenario' in then)) continue;

      const jump = [...path, 'then', 'scenario'];
      if (isAd) report(jump, 'Из рекламы нельзя перейти в другой итог');
      const target = scenarios.findLast((other) => other.id === then.scenario);
      if (!target || target.in_menu) {
        report(jump, 'Нужен существующий вложенный список вне меню');
      } else {
        onJump(jump, then.scenario);
      }
    }
  }
}

function checkAd({ outcome, steps }: BotScenario, report: Report) {
  if (outcome.kind !== 'garage') report(['outcome', 'kind'], 'Реклама сохраняется в Гараж');

  const required = steps.filter(({ id }) => AD_STEP_IDS.includes(id));
  const areInPlace =
    required.length === AD_STEPS.length &&
    AD_STEPS.every(([id, kind], index) => {
      const step = required[index] as BotStep;
      return step.id === id && step.kind === kind;
    });
  if (!areInPlace) {
    report(['steps'], 'Обязательные шаги рекламы нельзя удалить или переставить');
  } else {
    const start = steps.findIndex(({ id }) => id === 'ad_type');
    if (steps[start + 1]?.id !== 'inn' || steps[start + 2]?.id !== 'ad_name') {
      report(['steps', start + 1], 'Шаги рекламодателя должны идти подряд');
    }
  }
  for (const [index, { id, optional }] of steps.entries()) {
    if (optional && ['what', 'materials', 'ad_type'].includes(id)) {
      report(['steps', index, 'optional'], 'Обязательный шаг рекламы нельзя пропустить');
    }
  }
  if (SERVICE_KINDS.some((kind) => steps.filter((step) => step.kind === kind).length !== 1)) {
    report(['steps'], 'Служебные шаги рекламы не должны повторяться');
  }
}

/** The jumps to nested scenarios, by the id of the scenario that they are in. */
type Jumps = Map<string, { path: Path; to: string }[]>;

function checkNesting(chain: readonly string[], jumps: Jumps, report: Report) {
  for (const { path, to } of jumps.get(chain.at(-1) as string) ?? []) {
    if (chain.includes(to)) report(path, 'Циклы недопустимы');
    else if (chain.length === 3) report(path, 'Глубина вложения не больше 2');
    else checkNesting([...chain, to], jumps, report);
  }
}

/**
 * Whether the scenario is a question list of a version 1 bot as the service has converted it. It may break rules that
 * came later, until the user changes it.
 */
export function originalFaq(scenario: BotScenario): boolean {
  const { id, label, emoji, template, intro, price, final_text, outcome, steps } = scenario;
  const items = scenario.legacy_v1?.faq_items ?? [];
  const [step, ...others] = steps;
  const options = step?.options ?? [];
  return (
    items.length > 0 &&
    [template, id, label, emoji].join() === 'faq,faq,Задать вопрос,❓' &&
    [intro, price, final_text, outcome.link].every((text) => text === null) &&
    outcome.kind === 'none' &&
    others.length === 0 &&
    step?.id === 'faq' &&
    step.kind === 'choice' &&
    !step.optional &&
    step.prompt === 'Выберите вопрос или напишите свой:' &&
    options.length === items.length &&
    items.every((item, index) => {
      const { id, label, then } = options[index] as (typeof options)[number];
      return (
        id === `faq_${index}` &&
        label === item.label &&
        typeof then === 'object' &&
        'reply' in then &&
        then.reply === item.answer
      );
    })
  );
}

function countTextBytes(scenario: BotScenario): number {
  const { label, emoji, intro, price, final_text, privacy_notice, outcome, steps } = scenario;
  const texts = [label, emoji, intro, price, final_text, privacy_notice, outcome.link];
  for (const { prompt, options } of steps) {
    texts.push(prompt);
    for (const { label, then } of options ?? []) {
      texts.push(label);
      if (typeof then === 'object' && 'reply' in then) texts.push(then.reply);
    }
  }
  return new TextEncoder().encode(texts.join('')).length;
}
