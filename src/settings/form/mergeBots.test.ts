import type { BotConfigV2 } from '@/records/bot/bot';
import { effectiveBotConfig } from '@/records/bot/botConfig';
import { mergeBots } from './mergeBots';

type Fields = Record<string, unknown>;

const bot = (rev: number, scenarios: Fields[], fields: Fields = {}) =>
  effectiveBotConfig({
    bot: { version: 2, rev, scenarios, ...fields } as unknown as BotConfigV2,
  }) as BotConfigV2;
const button = (id: string, label: string, fields: Fields = {}) => ({ id, label, ...fields });
const question = (id: string, prompt: string, fields: Fields = {}) => ({
  id,
  kind: 'text',
  prompt,
  ...fields,
});
const jump = (scenario: string) => ({
  options: [{ id: 'o_1', label: 'Ещё', ...Object.fromEntries([['then', { scenario }]]) }],
});

/** Labels, each with the prompts of its questions. */
const shown = (merged: BotConfigV2 | null) =>
  merged?.scenarios.map(({ label, steps }) =>
    [label, ...steps.map(({ prompt }) => prompt)].join(': '),
  );

const what = question('q', 'Что?');
const prices = button('a', 'Цены', { steps: [what] });
const times = button('b', 'Часы');
const base = bot(1, [prices, times]);

test.each<[string, Fields[], Fields[], string[]]>([
  [
    'two buttons, each changed on one device',
    [button('a', 'Прайс', { steps: [what] }), times],
    [prices, button('b', 'Время')],
    ['Прайс: Что?', 'Время'],
  ],
  [
    'one button: its name here, a new question there',
    [button('a', 'Прайс', { steps: [what] }), times],
    [button('a', 'Цены', { steps: [what, question('r', 'Когда?')] }), times],
    ['Прайс: Что?: Когда?', 'Часы'],
  ],
  [
    'an order changed here, a button added there',
    [times, prices],
    [prices, times, button('c', 'Адрес')],
    ['Часы', 'Адрес', 'Цены: Что?'],
  ],
  [
    'a button deleted there: one that was changed here stays',
    [prices, button('b', 'Время')],
    [],
    ['Время'],
  ],
  ['a button deleted here', [times], [prices, times], ['Часы']],
])('%s', (_case, mine, theirs, expected) => {
  const merged = mergeBots(bot(1, mine), [base], bot(2, theirs));
  expect(shown(merged)).toEqual(expected);
  expect(merged?.rev).toBe(2);
});

test('new buttons and lists that got the same id on two devices stay apart, each with its own questions', () => {
  const added = (name: string) => [
    button('menu_1', name, { steps: [question('q', name, { kind: 'choice', ...jump('list_1') })] }),
    button('list_1', `${name}: ещё`, { in_menu: false }),
  ];
  const merged = mergeBots(bot(1, added('Я')), [bot(1, [])], bot(2, added('Коллега')));
  const scenarios = merged?.scenarios ?? [];
  const targets = scenarios.flatMap(({ label, steps }) =>
    steps.map(({ options }) => [
      label,
      scenarios.find(({ id }) => JSON.stringify(options).includes(`"${id}"`))?.label,
    ]),
  );
  expect(Object.fromEntries(targets)).toEqual({ Я: 'Я: ещё', Коллега: 'Коллега: ещё' });
  expect(new Set(scenarios.map(({ id }) => id)).size).toBe(4);
});

test('a nested list deleted here comes back when another device leads to it', () => {
  const list = button('list', 'Список', { in_menu: false });
  const leading = { steps: [question('q', 'Что?', { kind: 'choice', ...jump('list') })] };
  const before = bot(1, [button('a', 'А', leading), button('b', 'Б'), list]);
  const mine = bot(1, [button('a', 'А'), button('b', 'Б')]);
  const theirs = bot(2, [button('a', 'А', leading), button('b', 'Б', leading), list]);
  expect(shown(mergeBots(mine, [before], theirs))).toEqual(['А', 'Б: Что?', 'Список']);
});

test('a revision alone is no change, and a bot that only one side has stays', () => {
  const newer = { ...base, rev: 7 };
  expect(mergeBots(base, [base], newer)).toEqual(newer);
  expect(mergeBots(null, [null], newer)).toEqual(newer);
  expect(mergeBots(base, [null], null)).toEqual(base);
  // Switched off again after a save that had stored the empty bot of the switch.
  expect(mergeBots(null, [base], newer)).toBeNull();
});
