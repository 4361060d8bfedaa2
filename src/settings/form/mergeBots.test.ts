import type { BotConfigV2 } from '@/records/bot/bot';
import { effectiveBotConfig } from '@/records/bot/botConfig';
import type { BotScenario } from '@/records/bot/botScenario';
import { newFromTemplate } from '../bots/constructor/editBot';
import { makeFrom } from './firstBase';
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
  [
    'a button deleted here: one that was changed there stays',
    [prices],
    [prices, button('b', 'Время')],
    ['Цены: Что?', 'Время'],
  ],
  [
    'a new button that was changed again after a save whose reply never came',
    [prices, times, button('order_1234567', 'Столики', { steps: [question('name', 'Имя?')] })],
    [prices, times, button('order_1234567', 'Столик', { steps: [question('name', 'Вы кто?')] })],
    ['Цены: Что?', 'Часы', 'Столики: Имя?'],
  ],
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

const option = (id: string, label: string, next: unknown = 'next') => ({
  ...{ id, label },
  ...Object.fromEntries([['then', next]]),
});
const choice = (...options: Fields[]) => ({
  steps: [question('q', 'Что?', { kind: 'choice', options })],
});

test('two devices change the buttons under one question, and all changes stay', () => {
  const [wall, roof] = [option('wall', 'Стена'), option('roof', 'Крыша')];
  const withOptions = (rev: number, ...options: Fields[]) =>
    bot(rev, [button('a', 'Ремонт', choice(...options))]);
  const merged = mergeBots(
    withOptions(1, option('wall', 'Стены'), roof, option('o_3', 'Забор')),
    [withOptions(1, wall, roof)],
    withOptions(
      2,
      wall,
      { ...roof, ...option('roof', 'Крыша', { reply: '500' }) },
      option('o_3', 'Пол'),
    ),
  );
  const options = merged?.scenarios[0]?.steps[0]?.options ?? [];
  expect(options.map(({ label, then: next }) => [label, next])).toEqual([
    ['Стены', 'next'],
    ['Крыша', { reply: '500' }],
    ['Забор', 'next'],
    ['Пол', 'next'],
  ]);
});

test('a nested list is never left without a way to it', () => {
  const list = (label: string) => button('list', label, { in_menu: false });
  const wall = option('wall', 'Стена');
  const before = bot(1, [
    button('a', 'Ремонт', choice(wall, option('house', 'Дом', { scenario: 'list' }))),
    list('Дом'),
  ]);
  const changed = bot(1, [...before.scenarios.slice(0, 1), list('Дом и дача')]);
  const later = bot(2, [button('a', 'Ремонт', choice(wall, option('house', 'Дом')))]);
  const without = bot(2, [button('a', 'Ремонт', choice(wall))]);
  const leadsTo = (merged: BotConfigV2 | null) =>
    merged?.scenarios.map(({ label, steps }) => [label, steps[0]?.options?.at(-1)?.label]);
  // Deleted there with the option or with the button, and changed here.
  const all = [
    ['Ремонт', 'Дом'],
    ['Дом и дача', undefined],
  ];
  expect(leadsTo(mergeBots(changed, [before], without))).toEqual(all);
  expect(leadsTo(mergeBots(changed, [before], bot(2, [])))).toEqual(all);
  // The option stays there, and leads elsewhere.
  expect(leadsTo(mergeBots(changed, [before], later))).toEqual(all);
});

describe('two devices configure a community for the first time', () => {
  const offered = makeFrom(bot(0, [prices, times]));

  test.each<[string, Fields[], Fields[], string[]]>([
    [
      'what either has added stays',
      [button('a', 'Прайс'), times, button('menu_1234567', 'Столик')],
      [button('a', 'Цены!'), times, button('menu_7654321', 'Адрес')],
      ['Прайс', 'Часы', 'Столик', 'Адрес'],
    ],
    ['here it was only switched on', offered.scenarios, [button('a', 'Цены!')], ['Цены!']],
    [
      'one has deleted a button, the other one renamed another',
      [prices],
      [button('a', 'Цены!'), times],
      ['Цены!'],
    ],
  ])('%s', (_case, mine, theirs, expected) => {
    const merged = mergeBots(
      { ...offered, scenarios: bot(0, mine).scenarios },
      [null],
      bot(1, theirs, { greeting: 'Привет' }),
    );
    expect(shown(merged)).toEqual(expected);
    expect(merged).toMatchObject({ rev: 1, greeting: 'Привет' });
  });

  test('each changes another button, and neither replaces anything of the other', () => {
    const mine = { ...offered, scenarios: bot(0, [button('a', 'Прайс'), times]).scenarios };
    const theirs = bot(1, [prices, button('b', 'Время')]);
    const merged = mergeBots(mine, [null], theirs);
    // So the form finds out what would be replaced.
    expect(shown(mergeBots(theirs, [null], merged))).toEqual(shown(merged));
  });
});

test('two devices add the advertising request from its template, each with a change of its own', () => {
  const template = bot(0, [button('ad', 'Реклама', { template: 'ad', price: '' })]).scenarios[0];
  const added = (change: Fields) => ({
    ...newFromTemplate(base, template as BotScenario),
    ...change,
  });
  const theirs = bot(2, [prices, times, { ...template, price: '500 ₽' }]);
  const merged = mergeBots(
    bot(1, [prices, times, added({ label: 'Реклама у нас' })]),
    [base],
    theirs,
  );
  const both = [{ label: 'Реклама у нас', price: '500 ₽' }];
  expect(merged?.scenarios.slice(2)).toMatchObject(both);
  expect(mergeBots(theirs, [base], merged)?.scenarios.slice(2)).toMatchObject(both);
});

test('a revision alone is no change, and a bot that only one side has stays', () => {
  const newer = { ...base, rev: 7 };
  expect(mergeBots(base, [base], newer)).toEqual(newer);
  expect(mergeBots(null, [null], newer)).toEqual(newer);
  expect(mergeBots(base, [null], null)).toEqual(base);
  // Switched off again after a save that had stored the empty bot of the switch.
  expect(mergeBots(null, [base], newer)).toBeNull();
});
