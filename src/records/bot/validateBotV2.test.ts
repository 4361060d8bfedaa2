import { getIssues } from '@/testing/getIssues';
import { BotConfigV2Schema } from './bot';

type Fields = Record<string, unknown>;

const scenario = (id: string, fields: Fields = {}) => ({ id, label: 'Кнопка', ...fields });
const list = (id: string, fields: Fields = {}) => scenario(id, { in_menu: false, ...fields });
const text = (id = 'q_1') => ({ id, kind: 'text', prompt: 'Как вас зовут?' });
const option = (id: string, then: unknown = 'next') => ({ id, label: 'Да', then });
const options = (count: number, then?: unknown) =>
  Array.from({ length: count }, (_, index) => option(`o_${index}`, then));
const choice = (list: unknown, id = 'q_1') => ({ ...text(id), kind: 'choice', options: list });
const jumpTo = (...ids: string[]) => ({
  steps: [choice([option('o_0'), ...ids.map((id, i) => option(`o_${i + 1}`, { scenario: id }))])],
});

const adSteps = ['what', 'materials', 'ad_type', 'inn', 'ad_name'];
const adStep = (id: string) => ({
  ...text(id),
  kind: { what: 'text', materials: 'media' }[id] ?? (id.startsWith('q') ? 'text' : id),
});
const ad = (ids = adSteps, fields: Fields = {}) =>
  scenario('ad', {
    template: 'ad',
    outcome: { kind: 'garage' },
    steps: ids.map(adStep),
    ...fields,
  });

const faq = {
  ...scenario('faq', { label: 'Задать вопрос', emoji: '❓', template: 'faq' }),
  outcome: { kind: 'none' },
  legacy_v1: { faq_items: [{ label: 'Где вы?', answer: 'В центре' }] },
  steps: [
    {
      id: 'faq',
      kind: 'choice',
      prompt: 'Выберите вопрос или напишите свой:',
      options: [{ ...option('faq_0', { reply: 'В центре' }), label: 'Где вы?' }],
    },
  ],
};

const topic = (link: string | null) => ({ enabled: true, outcome: { kind: 'topic', link } });
const topicLink = 'https://vk.com/topic-1_2';

/** A scenario whose texts have that many bytes in UTF-8. */
const sized = (bytes: number) => {
  const prompt = 'я'.repeat(1000);
  const steps = Array.from({ length: 8 }, (_, i) => ({ ...text(`q_${i}`), prompt }));
  return scenario('big', { label: 'я', steps, final_text: 'a'.repeat(bytes - 16_002) });
};

test.each<[string, unknown[], string[]]>([
  ['one id twice', [scenario('a'), scenario('a')], ['1.id: ID должен быть уникальным']],
  [
    'nine buttons in the menu, beside nested lists',
    [list('list'), ...[1, 2, 3, 4, 5, 6, 7, 8, 9].map((id) => scenario(`menu_${id}`))],
    ['9.in_menu: В меню не больше 8 кнопок'],
  ],
  [
    'two ads',
    [ad(), ad()],
    expect.arrayContaining(['1.template: Рекламная кнопка может быть только одна']),
  ],
  [
    'one step twice',
    [scenario('a', { steps: [text(), text()] })],
    ['0.steps.1.id: ID должен быть уникальным'],
  ],
  [
    'a price of no ad',
    [scenario('a', { price: '0' })],
    ['0.price: Цена допустима только у рекламы'],
  ],
  [
    'a notice of no ad',
    [scenario('a', { privacy_notice: 'Текст' })],
    ['0.privacy_notice: Уведомление о ПДн допустимо только у рекламы'],
  ],
  [
    'a blank notice',
    [ad(adSteps, { privacy_notice: '   ' })],
    ['0.privacy_notice: Уведомление о ПДн нельзя удалить'],
  ],
  [
    'a link to elsewhere',
    [scenario('a', { outcome: { kind: 'admin', link: 'https://example.com/' } })],
    ['0.outcome.link: Ссылка должна вести на vk.com или vk.ru'],
  ],
  ['a topic', [scenario('a', topic(topicLink))], []],
  [
    'no topic',
    [scenario('a', topic(null))],
    ['0.outcome.link: Нужна ссылка на тему vk.com/topic-…'],
  ],
  ['no topic yet, switched off', [scenario('a', { ...topic(null), enabled: false })], []],
  [
    'answers without a place',
    [scenario('a', { steps: [text()], outcome: { kind: 'suggest' } })],
    ['0.outcome.kind: Ответы нужно сохранить в Гараж или прислать вам'],
  ],
  [
    'no outcome: a menu button that is no list of questions',
    [
      scenario('a', { steps: [choice(options(2, { reply: 'Да' }))], outcome: { kind: 'none' } }),
      list('b', { steps: [choice(options(2, { reply: 'Да' }))], outcome: { kind: 'none' } }),
      list('c', { steps: [choice(options(2))], outcome: { kind: 'none' } }),
    ],
    [0, 2].map(
      (i) => `${i}.outcome.kind: Без итога допустим только список с завершающими ответами`,
    ),
  ],
  [
    'numbers of options',
    [
      scenario('a', {
        steps: [
          choice(options(1)),
          choice(
            options(6).map((o) => ({ ...o, id: `x${o.id}` })),
            'q_2',
          ),
        ],
      }),
      scenario('b', { steps: [choice(options(7))] }),
      scenario('c', { steps: [choice(options(7))], template: 'faq' }),
      scenario('d', { steps: [choice(null)] }),
    ],
    [0, 1, 3].map((i) => `${i}.steps.0.options: Нужно от 2 до 6 вариантов`),
  ],
  ['an old list of one question, as it came', [faq], []],
  [
    'the same, edited',
    [{ ...faq, label: 'Вопросы' }],
    ['0.steps.0.options: Нужно от 2 до 8 вариантов'],
  ],
  [
    'options of a text',
    [scenario('a', { steps: [{ ...text(), options: [] }] })],
    ['0.steps.0.options: Варианты допустимы только у шага с кнопками'],
  ],
  [
    'a step of ads elsewhere',
    [scenario('a', { steps: [adStep('inn')] })],
    ['0.steps.0.kind: Служебный шаг допустим только у рекламы'],
  ],
  [
    'one option id in two steps, and in two scenarios',
    [
      scenario('a', { steps: [choice(options(2)), choice([option('o_1'), option('o_2')], 'q_2')] }),
      scenario('b', { steps: [choice(options(2))] }),
    ],
    ['0.steps.1.options.0.id: ID варианта должен быть уникальным в сценарии'],
  ],
  [
    'jumps to nothing and to the menu',
    [scenario('a', jumpTo('gone', 'a', 'b')), list('b')],
    [1, 2].map(
      (i) => `0.steps.0.options.${i}.then.scenario: Нужен существующий вложенный список вне меню`,
    ),
  ],
  [
    'a jump out of an ad',
    [ad([...adSteps, 'q_1'], {}), list('b')].map((each, index) =>
      index === 0 ? { ...each, steps: [...adSteps.map(adStep), ...jumpTo('b').steps] } : each,
    ),
    ['0.steps.5.options.1.then.scenario: Из рекламы нельзя перейти в другой итог'],
  ],
  ['16 KB of texts', [sized(16_384)], []],
  ['a byte more', [sized(16_385)], ['0: Сумма текстов сценария превышает 16 КБ']],
  [
    'an ad that goes elsewhere',
    [ad(adSteps, { outcome: { kind: 'admin' } })],
    ['0.outcome.kind: Реклама сохраняется в Гараж'],
  ],
  [
    'an ad with a question of its own',
    [ad(['what', 'materials', 'q_1', 'ad_type', 'inn', 'ad_name'])],
    [],
  ],
  [
    'an ad in another order',
    [ad(['what', 'materials', 'ad_type', 'ad_name', 'inn'])],
    ['0.steps: Обязательные шаги рекламы нельзя удалить или переставить'],
  ],
  [
    'a question between the steps of the advertiser',
    [ad(['what', 'materials', 'ad_type', 'q_1', 'inn', 'ad_name'])],
    ['0.steps.3: Шаги рекламодателя должны идти подряд'],
  ],
  [
    'an optional step that an ad needs',
    [
      ad(adSteps, {
        steps: adSteps.map((id) => ({ ...adStep(id), optional: id === 'what' || id === 'inn' })),
      }),
    ],
    ['0.steps.0.optional: Обязательный шаг рекламы нельзя пропустить'],
  ],
  [
    'a second step for the taxpayer number',
    [ad(adSteps, { steps: [...adSteps.map(adStep), { ...adStep('inn'), id: 'q_1' }] })],
    ['0.steps: Служебные шаги рекламы не должны повторяться'],
  ],
  [
    'two jumps after each other',
    [scenario('a', jumpTo('b')), list('b', jumpTo('c')), list('c')],
    [],
  ],
  [
    'three',
    [scenario('a', jumpTo('b')), list('b', jumpTo('c')), list('c', jumpTo('d')), list('d')],
    ['2.steps.0.options.1.then.scenario: Глубина вложения не больше 2'],
  ],
  ['a circle', [list('a', jumpTo('a'))], ['0.steps.0.options.1.then.scenario: Циклы недопустимы']],
])('%s', (_case, scenarios, issues) => {
  const found = getIssues(BotConfigV2Schema, { scenarios });
  expect(found.map((issue) => issue.replace(/^scenarios\./, ''))).toEqual(issues);
});

test('a value of a wrong type ends the check, a text that is too long does not', () => {
  const two = (fields: Fields) => ({ scenarios: [scenario('a', fields), scenario('a')] });
  const repeated = 'scenarios.1.id: ID должен быть уникальным';
  expect(getIssues(BotConfigV2Schema, two({ label: '' }))).toEqual([
    'scenarios.0.label: Длина должна быть от 1 до 24 символов',
    repeated,
  ]);
  const [first, ...others] = getIssues(BotConfigV2Schema, two({ template: 5 }));
  expect(first).toMatch(/^scenarios\.0\.template: /);
  expect(others).toEqual([]);
});
