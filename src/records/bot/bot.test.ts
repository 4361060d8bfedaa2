/*
 * Checks how bots are read on two paths. The zod schemas judge a configuration strictly, and the
 * tests compare their issues as "path: message" strings. `effectiveBotConfig` reads a stored bot
 * leniently for the app: it fills in gaps, keeps unknown fields and returns null for what can't be
 * edited. Some tests pass the result of one path to the other, because the defaults of both have
 * to agree.
 */
import { BotConfigAnySchema, BotConfigV2Schema } from '@/records/bot/bot';
import { effectiveBotConfig, emptyBotConfig } from '@/records/bot/botConfig';
import { BotOptionSchema, BotScenarioSchema } from '@/records/bot/botScenario';
import { collapseLabel, normalizeVkLink } from '@/records/bot/botTexts';
import { getIssues } from '@/testing/getIssues';

const scenario = (changes = {}) => ({ id: 'menu_1', label: 'Запись', ...changes });

test('a scenario reads with its defaults', () => {
  expect(BotScenarioSchema.parse(scenario())).toMatchObject({
    enabled: false,
    template: 'custom',
    in_menu: true,
    steps: [],
    outcome: { kind: 'admin', link: null },
    legacy_v1: null,
  });
});

// An emoji such as 🎉 takes two code units, so 24 of them are 48 units and still fit a limit of 24.
// The thumb with a skin tone is two code points and passes as one emoji. The greeting below has
// 2048 visible characters in 2049 units.
test('texts are counted as the reader sees them, not in code units', () => {
  expect(getIssues(BotScenarioSchema, scenario({ label: '🎉'.repeat(24), emoji: '👍🏽' }))).toEqual(
    [],
  );
  expect(getIssues(BotScenarioSchema, scenario({ label: '🎉'.repeat(25) }))).toEqual([
    'label: Длина должна быть от 1 до 24 символов',
  ]);
  expect(getIssues(BotScenarioSchema, scenario({ label: '' }))).toEqual([
    'label: Длина должна быть от 1 до 24 символов',
  ]);
  expect(getIssues(BotConfigV2Schema, { greeting: `${'я'.repeat(2047)}🎉` })).toEqual([]);
});

test('an option goes on, answers or jumps, never two at once', () => {
  const option = { id: 'o_1', label: 'Цены' };
  expect(BotOptionSchema.parse(option).then).toBe('next');
  for (const [then, accepted] of [
    [{ reply: 'От 500 ₽' }, true],
    [{ scenario: 'list_1' }, true],
    [{ reply: 'От 500 ₽', scenario: 'list_1' }, false],
    // A newer version may let it do several things.
    [[{ reply: 'От 500 ₽' }, { scenario: 'list_1' }], true],
  ] as const) {
    expect(BotOptionSchema.safeParse({ ...option, then }).success).toBe(accepted);
  }
});

// There are 25 scenarios where 24 are allowed, and only the last, at index 24, has an empty label.
// Both faults must appear, so exceeding the list's limit may not hide what is wrong inside an
// entry.
test('too many scenarios are told beside the faults inside them', () => {
  const scenarios = Array.from({ length: 25 }, (_, index) =>
    scenario({ id: `list_${index}`, in_menu: false, label: index < 24 ? 'Запись' : '' }),
  );
  expect(getIssues(BotConfigAnySchema, { version: 2, scenarios })).toEqual([
    'scenarios.24.label: Длина должна быть от 1 до 24 символов',
    'scenarios: Допустимое число элементов: 0–24',
  ]);
});

// The union picks by `version`: 2 gives the second version, and a missing one gives the first,
// even when the input has `scenarios`. Version 3 fits neither and must give a single issue, not a
// list of the faults against both.
test('either version is read by its own rules', () => {
  expect(BotConfigAnySchema.parse({ version: 2 })).toEqual(emptyBotConfig());
  expect(BotConfigAnySchema.parse({ scenarios: [scenario()] })).toMatchObject({
    ad: { enabled: false, label: null, price: '' },
    news: { destination: 'garage', link: null, questions: [] },
    listing: { destination: 'suggest' },
  });
  expect(BotConfigAnySchema.safeParse({ version: 3 }).error?.issues).toHaveLength(1);
});

// The order of cleaning and counting shows in the numbers. `items` has nine entries, one with a
// blank answer, so eight remain and pass the limit of 8.
test('the first version drops what is blank before it counts', () => {
  const item = { label: ' Где  вы? ', answer: 'В центре' };
  const items = [...Array(8).fill(item), { label: 'Пусто', answer: ' ' }];
  const read = (config: object) => BotConfigAnySchema.parse({ version: 1, ...config });
  expect(read({ faq: { items }, ad: { label: '  ' } })).toMatchObject({
    ad: { label: null },
    faq: { items: Array(8).fill({ label: 'Где вы?', answer: 'В центре' }) },
  });
  // With one more good item nine remain after the blank one is dropped, which is over the limit.
  // The link to a wall post is on the right site but isn't a topic, so it gets another message
  // than the link to a foreign site.
  expect(
    getIssues(BotConfigAnySchema, {
      faq: { items: [...items, item] },
      news: { enabled: true, destination: 'topic', link: 'vk.com/wall-1_2' },
      listing: { destination: 'topic', link: 'example.com/topic-1_2' },
      partner: {},
    }),
  ).toEqual([
    'news.link: Для ветки «В обсуждение» нужна ссылка на тему (vk.com/topic-…)',
    'listing.link: Ссылка должна вести на vk.com или vk.ru',
    'faq.items: Допустимое число элементов: 0–8',
  ]);
});

test('the app edits the second version only', () => {
  // The spy collects calls over the whole test, so the check that no bot gives no warning has to
  // come before the read of a first-version bot.
  const warn = jest.spyOn(console, 'warn').mockImplementation();
  expect(effectiveBotConfig({ bot: null })).toBeNull();
  expect(warn).not.toHaveBeenCalled();
  expect(effectiveBotConfig({ bot: BotConfigAnySchema.parse({}) })).toBeNull();
  expect(warn).toHaveBeenCalledWith('bot_schema_mismatch: expected version 2');
  expect(effectiveBotConfig({ bot: emptyBotConfig() })).toEqual(emptyBotConfig());
  // An edit of what it was read as would replace the stored bot.
  expect(effectiveBotConfig({ bot: { version: 2, scenarios: 'new' } as never })).toBeNull();
  // Without this the silenced `console.warn` would stay in place for the tests that follow.
  warn.mockRestore();
});

// The cast lets incomplete bots through the type check, as stored data may be older or newer than
// the types.
test('a stored bot gets its missing fields, and keeps those that the app does not know', () => {
  const read = (bot: object) => effectiveBotConfig({ bot: bot as never });
  expect(read({ version: 2 })).toEqual(emptyBotConfig());
  const steps = [{ id: 'q', kind: 'poll', options: [{ id: 'o', label: 'Да', color: 'red' }] }];
  // The unknown kind "poll", the option's color and the theme must survive, or a save would lose
  // them. The null entry has to go: `toMatchObject` compares the length of arrays, and one
  // scenario is expected.
  const bot = read({ version: 2, theme: 'dark', scenarios: [{ id: 'menu_1', steps }, null] });
  expect(bot).toMatchObject({ theme: 'dark', scenarios: [{ id: 'menu_1', steps }] });
  // What the lenient reader fills in must satisfy the strict schema, so a default changed in one
  // place has to be changed in the other.
  expect(BotConfigAnySchema.safeParse(read({ version: 2, scenarios: [scenario()] })).success).toBe(
    true,
  );
});

// Blank input and null both mean no link. A missing scheme is added, and http is raised to https
// whatever its case.
test.each([
  ['  ', null],
  [null, null],
  ['vk.com/topic-1_2', 'https://vk.com/topic-1_2'],
  ['HTTP://vk.com/a', 'https://vk.com/a'],
])('the typed link %j becomes %j', (typed, link) => {
  expect(normalizeVkLink(typed)).toBe(link);
});

test('a label keeps single blanks', () => {
  expect(collapseLabel('  Частые \n вопросы ')).toBe('Частые вопросы');
});
