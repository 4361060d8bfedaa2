/*
 * Checks how faults of a bot are turned into messages for its editor: positions in a path become
 * ids, and the validator's words become those of the screens. The last test runs the service's own
 * templates through the schema, so a change to either side that breaks the other shows here.
 */
import { botTemplates } from '../../../service/bots/botTemplates';
import type { BotConfigV2 } from './bot';
import { BotConfigV2Schema } from './bot';
import { effectiveBotConfig } from './botConfig';
import { botIssuePath, humanizeBotIssue, issueLocation, localIssues } from './botIssues';

/**
 * Reads through `effectiveBotConfig`, not the schema, because the bots here have faults that a
 * strict parse would refuse.
 */
const read = (scenarios: object[]) =>
  effectiveBotConfig({ bot: { version: 2, scenarios } as never }) as BotConfigV2;

const config = read([
  { id: 'ad', label: 'Реклама' },
  {
    id: 'menu_2',
    label: 'Запись',
    steps: [
      { id: 'q_1', prompt: 'Кто?' },
      { id: 'q_2', prompt: '' },
    ],
  },
]);

// In the first path "body" and "bot" are dropped, then the 2, because `scenarios` follows it.
// Position 1 is `menu_2` and its step 0 is `q_1`. No step stands at 7, so that number remains.
test.each([
  ['body → bot → 2 → scenarios → 1 → steps → 0 → prompt', 'scenarios.menu_2.steps.q_1.prompt'],
  ['scenarios.1.steps.0.prompt', 'scenarios.menu_2.steps.q_1.prompt'],
  ['config.scenarios.menu_2.steps.7.prompt', 'scenarios.menu_2.steps.7.prompt'],
  ['body.2.greeting', 'greeting'],
])('the path %s', (path, expected) => {
  expect(botIssuePath(path, config)).toBe(expected);
});

test('an issue names the button and the question as the user has called them', () => {
  const [issue] = localIssues(config);
  expect(issue).toEqual({
    field: 'scenarios.menu_2.steps.q_2.prompt',
    message: 'Длина должна быть от 1 до 1000 символов',
  });
  // The step is found by its id `q_2`, and its index 1 is shown as question 2. When the scenario
  // isn't found, the message stands alone.
  expect(issueLocation(config, issue as NonNullable<typeof issue>).description).toBe(
    'Кнопка «Запись», вопрос 2: Длина должна быть от 1 до 1000 символов',
  );
  expect(issueLocation(config, { field: 'scenarios.gone', message: 'Нет' }).description).toBe(
    'Нет',
  );
  expect(humanizeBotIssue('Сценарий: из рекламы нельзя перейти в другой итог')).toBe(
    'кнопка: из рекламы нельзя перейти в другой ответ',
  );
});

test('a nested list can send its answers nowhere but to the garage or to the administrator', () => {
  const list = { id: 'list_1', label: 'Ещё', in_menu: false, outcome: { kind: 'suggest' } };
  const message = (steps: object[]) =>
    localIssues(read([{ ...list, steps }])).map((each) => each.message);
  // Without questions the validator says nothing about the outcome, so `localIssues` adds its own
  // message. With a question the validator reports the same field, and the addition is skipped, so
  // the user reads one message, not two.
  expect(message([])).toEqual(['Ответы некуда сохранить — выберите Гараж или Прислать вам']);
  expect(message([{ id: 'q', prompt: 'Кто?' }])).toEqual([
    'Ответы нужно сохранить в Гараж или прислать вам',
  ]);
});

test('each template of the service makes a bot that can be switched on as it is', () => {
  const scenarios = botTemplates().map((button) => ({ ...button, enabled: true }));
  expect(BotConfigV2Schema.safeParse({ scenarios }).error?.issues).toBeUndefined();
});
