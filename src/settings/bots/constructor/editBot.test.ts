/*
 * Runs the constructor's edits, the lookup of texts by path and the search for the place of a
 * problem on plain configurations, without rendering anything. Small helpers build bots from short
 * ids, and several tests start from the one shared `bot`. That sharing works because an edit
 * returns a new configuration and leaves its input as it was. Order and removals are compared as
 * joined ids, while `toBe` on a whole configuration shows that an edit was refused and handed back
 * the same object.
 */
import type { BotConfigV2 } from '@/records/bot/bot';
import { emptyBotConfig } from '@/records/bot/botConfig';
import { type BotIssue, localIssues } from '@/records/bot/botIssues';
import type { BotOption, BotScenario, BotStep } from '@/records/bot/botScenario';
import { botTemplates } from '../../../../service/bots/botTemplates';
import { patchBotField, readBotField } from './botFields';
import * as edit from './editBot';
import { findIssuePlace, hasField } from './issuePlaces';

const text = (id: string): BotStep => ({
  id,
  kind: 'text',
  prompt: id,
  optional: false,
  options: null,
});
/**
 * The id is "ask" each time, so a scenario can hold only one such question. Option ids follow from
 * their targets: `jumpTo('list_1')` gives "to_list_1" and then "on", which goes on to the next
 * question.
 */
const jumpTo = (...lists: string[]): BotStep => ({
  ...text('ask'),
  kind: 'choice',
  options: [
    // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
    ...lists.map((scenario) => ({ id: `to_${scenario}`, label: scenario, then: { scenario } })),
    // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
    { id: 'on', label: 'Дальше', then: 'next' },
  ],
});
/**
 * The id's prefix decides the role: "list_1" becomes a nested list, "a" a menu button. Pruning
 * starts from menu buttons, so a list without the prefix would survive even when nothing leads to
 * it.
 */
const scenario = (id: string, steps: BotStep[], fields: Partial<BotScenario> = {}) => ({
  ...edit.newCustom(emptyBotConfig(), !id.startsWith('list')),
  id,
  steps,
  ...fields,
});
const createBot = (...scenarios: BotScenario[]): BotConfigV2 => ({
  ...emptyBotConfig(),
  scenarios,
});
const ids = ({ scenarios }: BotConfigV2) => scenarios.map(({ id }) => id).join();

/** The button "a" leads to "list_1" and from there to "list_2"; the button "b" leads to "list_2" too. */
const bot = createBot(
  scenario('a', [text('name'), jumpTo('list_1')]),
  scenario('list_1', [text('one'), jumpTo('list_2')]),
  scenario('list_2', [text('two')]),
  scenario('b', [jumpTo('list_2')]),
);
const ask = { scenarioId: 'a', stepId: 'ask' };

// The edits in these rows run while the table is built, before any test starts. The told number
// counts only questions of scenarios that vanish: deleting "ask" from "a" loses "list_1" with its
// 2 questions, but not "ask" itself. Deleting the button "a" gives 2 + 2 = 4, and deleting both
// buttons 2 + 2 + 1 + 1 = 6.
test.each<[string, BotConfigV2, string, string | undefined]>([
  ['a question', edit.deleteStep(bot, 'a', 'ask'), 'a,list_2,b', 'удалятся ещё 2 вопроса'],
  ['a jump', edit.deleteOption(bot, ask, 'to_list_1'), 'a,list_2,b', 'удалятся ещё 2 вопроса'],
  [
    'a continuation',
    // biome-ignore lint/suspicious/noThenProperty: the service's name; the value is never awaited
    edit.setOption(bot, ask, 'to_list_1', { then: 'next' }),
    'a,list_2,b',
    'удалятся ещё 2 вопроса',
  ],
  ['a button', edit.deleteMenu(bot, 'a'), 'list_2,b', 'удалятся ещё 4 вопроса'],
  [
    'the last way to a list',
    edit.deleteMenu(edit.deleteMenu(bot, 'a'), 'b'),
    '',
    'удалятся ещё 6 вопросов',
  ],
  // Another button still leads there.
  ['one of two ways', edit.deleteStep(bot, 'b', 'ask'), 'a,list_1,list_2,b', undefined],
])('%s takes the lists along that nothing else leads to', (_, after, left, told) => {
  expect(ids(after)).toBe(left);
  const described = edit.describeRemoved(bot, after);
  // When `told` is undefined, `&&` passes it on, so the row expects no description at all.
  expect(described).toBe(told && `Вместе с ним ${told}.`);
});

test('a new list is there with the way to it, and not below the second one', () => {
  const list = edit.newCustom(bot, false);
  const grown = edit.addNestedList(bot, { scenarioId: 'b', stepId: 'ask' }, 'on', list);
  expect(ids(grown)).toBe(`a,list_1,list_2,b,${list.id}`);
  expect(localIssues(grown)).toEqual([]);
  // The longest way counts: "list_2" is one jump from "b" but two from "a", so its depth is 2.
  // That reaches the limit, and `canNest` refuses it below.
  const depths = ['a', 'list_1', 'list_2'].map((id) => edit.nestingDepth(bot, id));
  expect(depths).toEqual([0, 1, 2]);
  const open = bot.scenarios.filter((each) => edit.canNest(bot, each));
  expect(open.map(({ id }) => id)).toEqual(['a', 'list_1', 'b']);
});

test('every template makes a button that can be switched on at once, also twice', () => {
  // `newFromTemplate` hands out a switched-off button, so `enabled` has to come after the spread.
  // The ids already taken come from the growing configuration, which is why the second "news" gets
  // an id of its own.
  const add = (config: BotConfigV2, template: BotScenario) =>
    edit.addScenario(config, { ...edit.newFromTemplate(config, template), enabled: true });
  const templates = botTemplates();
  const full = templates.reduce(add, emptyBotConfig());
  expect(localIssues(full)).toEqual([]);
  const news = templates.find(({ template }) => template === 'news') as BotScenario;
  expect(localIssues(add(full, news))).toEqual([]);
});

test('an answer added to the frequent questions leaves them as they can be saved', () => {
  const faq = botTemplates().find(({ template }) => template === 'faq') as BotScenario;
  // `addOption` treats the last question specially: with the outcome "none" its new button gets
  // the standard reply instead of "next", as no question follows.
  const place = { scenarioId: faq.id, stepId: faq.steps.at(-1)?.id ?? '' };
  const after = edit.addOption(createBot(faq), place);
  expect(after.scenarios[0]?.steps.at(-1)?.options).toHaveLength(
    (faq.steps.at(-1)?.options?.length ?? 0) + 1,
  );
  expect(localIssues(after)).toEqual([]);
});

test('a page tells of a problem that none of its fields shows', () => {
  const deep = createBot(
    scenario('a', [jumpTo('list_1')]),
    scenario('list_1', [jumpTo('list_2')]),
    scenario('list_2', [jumpTo('list_3')]),
    scenario('list_3', [text('q')]),
  );
  // "list_3" lies three jumps from the menu, one more than allowed. The problem is placed at the
  // question in "list_2" whose button makes the jump too many.
  const [tooDeep] = localIssues(deep) as [BotIssue];
  const page = { scenarioId: 'list_2', stepId: 'ask' };
  expect(findIssuePlace(deep, tooDeep)?.page).toEqual(page);
  expect(hasField(deep, page, tooDeep.field)).toBe(false);
  expect(hasField(deep, page, 'scenarios.list_2.steps.ask.options.on.label')).toBe(true);
});

test('a question of an advertising request moves past those about the advertiser, which stay together', () => {
  const template = botTemplates().find(({ id }) => id === 'ad') as BotScenario;
  const [what, materials, ...advertiser] = template.steps as [BotStep, BotStep, ...BotStep[]];
  // "own" stands at index 2, right before the block from "ad_type" to "ad_name".
  const before = createBot({ ...template, steps: [what, materials, text('own'), ...advertiser] });
  const order = ({ scenarios }: BotConfigV2) => scenarios[0]?.steps.map(({ id }) => id).join();
  // The neighbour below is "ad_type", so the question lands at the index of "ad_name", 5, instead
  // of 3. On the way back the neighbour is "ad_name" and the destination is the index of
  // "ad_type", 2.
  const down = edit.moveStep(before, 'ad', 2, 1);
  expect(order(down)).toBe('what,materials,ad_type,inn,ad_name,own');
  expect(edit.moveStep(down, 'ad', 5, -1)).toEqual(before);
  // Locked questions can be neither moved nor deleted, and the refusal returns the very same
  // object.
  expect(edit.moveStep(before, 'ad', 0, 1)).toBe(before);
  expect(edit.deleteStep(before, 'ad', 'inn')).toBe(before);
});

test('a button of the menu swaps with the next one over the lists between them', () => {
  // Neighbours are sought among menu buttons only, so "a" and "b" trade places 0 and 3 while the
  // lists stay at 1 and 2.
  expect(ids(edit.moveMenu(bot, 'a', 1))).toBe('b,list_1,list_2,a');
  expect(edit.moveMenu(bot, 'a', -1)).toBe(bot);
});

test('a first question sends the answers of a button without questions to the administrator', () => {
  // The outcome "topic" is open only to a button without questions. Its link has to go together
  // with the kind, or the administrator's outcome would carry an address of a discussion.
  const start = createBot(
    scenario('a', [], { outcome: { kind: 'topic', link: 'https://vk.com/topic-1_2' } }),
  );
  const after = edit.addStep(start, 'a', text('q'));
  expect(after.scenarios[0]?.outcome).toEqual({ kind: 'admin', link: null });
  expect(localIssues(after)).toEqual([]);
});

test('a text is found and replaced by its path, and nothing else', () => {
  const path = 'scenarios.a.steps.ask.options.to_list_1.label';
  const after = patchBotField(bot, path, 'Цены');
  expect(readBotField(after, path)).toBe('Цены');
  // Only the scenario on the path is copied. The others keep their identity, on which rows rely to
  // skip rendering.
  expect(after.scenarios.map((each, index) => each === bot.scenarios[index])).toEqual([
    false,
    true,
    true,
    true,
  ]);
  // The starting bot must still have the old label, which shows that the patch didn't write into
  // it.
  const option = (bot.scenarios[0]?.steps[1]?.options ?? [])[0] as BotOption;
  expect(option.label).toBe('list_1');
  // The four paths fail in different ways: an unknown id, a value that is a list and no text, an
  // unknown field of a scenario, and an unknown field of the bot.
  for (const astray of ['scenarios.x.label', 'scenarios.a.steps', 'scenarios.a.colour', 'a']) {
    expect(readBotField(bot, astray)).toBeNull();
  }
  // `toEqual` rather than `toBe`, because the objects down to the scenario are copied even when
  // the last name isn't found.
  expect(patchBotField(bot, 'scenarios.a.colour', 'red')).toEqual(bot);
});
