/*
 * Plays scripted dialogues through simulateTurn and compares how each one ends: the state, the
 * joined text and the kinds of effects. The simulation keeps nothing between turns, so `play`
 * hands the state and data of each reply back with the next step. The shared configuration joins
 * the switched-on templates with two small scenarios, one of which leads into the other. The last
 * test begins every template and expects a question.
 */
import type { BotConfigV2 } from '@/records/bot/bot';
import { emptyBotConfig } from '@/records/bot/botConfig';
import { type SimulateRequest, SimulateRequestSchema } from '@/records/bot/botRuns';
import { type BotScenario, BotScenarioSchema } from '@/records/bot/botScenario';
import { botTemplates } from './botTemplates';
import { simulateTurn } from './simulation';

const price = BotScenarioSchema.parse({
  id: 'prices',
  label: 'Цены',
  enabled: true,
  steps: [
    {
      id: 'what',
      kind: 'choice',
      prompt: 'Что покрасить?',
      options: [
        // biome-ignore lint/suspicious/noThenProperty: the app's name; the value is never awaited
        { id: 'wall', label: 'Стену', then: { reply: 'От 500 рублей' } },
        // biome-ignore lint/suspicious/noThenProperty: the app's name; the value is never awaited
        { id: 'house', label: 'Дом', then: { scenario: 'list_1' } },
      ],
    },
  ],
});
// Nested lists are never switched on.
const house = BotScenarioSchema.parse({
  id: 'list_1',
  label: 'Дом',
  in_menu: false,
  steps: [{ id: 'size', kind: 'text', prompt: 'Сколько этажей?' }],
});
/**
 * simulateTurn meets an `s:` command for a scenario that is switched off with silence, so the
 * templates are switched on before they can be started here.
 */
const templates = botTemplates().map((each) => ({ ...each, enabled: true }));
const config: BotConfigV2 = { ...emptyBotConfig(), scenarios: [...templates, price, house] };

type Step = Partial<SimulateRequest> | string;
const photo = { photo: true };
const done = { cmd: 'done' };

/** Plays a dialogue; returns its last reply. A text is what the subscriber writes. */
function play(...steps: Step[]) {
  // This turn brings no state, so the bot greets and the dialogue stands at 'menu' before the
  // first step is played.
  let last = simulateTurn(config, { first_message: true } as SimulateRequest);
  for (const step of steps) {
    const said = typeof step === 'string' ? { text: step } : step;
    // As the app sends it: a state that the service would refuse fails here.
    const request = SimulateRequestSchema.parse({
      ...{ config, state: last.state, data: last.data, ...said },
    });
    last = simulateTurn(config, request);
  }
  const said = last.messages.map(({ text }) => text).join(' ');
  // These are the effects of the last turn alone, in the order they were added: 'draft,push' for
  // finished news, and an empty string when there are none.
  return [last.state, said, last.effects.map(({ kind }) => kind).join()];
}
const start = (id: string) => ({ cmd: `s:${id}` });

// Each row holds a name, the steps and the expected result of `play`. A refused answer keeps the
// state at 'step', as '123' does for the INN.
test.each<[string, Step[], ReturnType<typeof play>]>([
  [
    'an order is sent to the administrator',
    [start('order'), 'Аня', 'Завтра', 'Утром', { cmd: 'skip' }],
    ['menu', 'Записали! Скоро подтвердим.', 'push'],
  ],
  [
    'news come in several messages and become a draft',
    [start('news'), 'Открыли мост', photo, done],
    ['menu', 'Спасибо за новость! Мы её посмотрим.', 'draft,push'],
  ],
  [
    'an advertiser is asked for what the marking needs',
    [start('ad'), 'Кафе', photo, done, { cmd: 'a', text: 'ИП' }, '123'],
    ['step', 'В ИНН 10 или 12 цифр. Проверьте и пришлите ещё раз.', ''],
  ],
  [
    'a reply ends the questions',
    [start('prices'), { cmd: 'o:wall' }],
    ['menu', 'От 500 рублей', ''],
  ],
  [
    'a nested list runs, and its own outcome counts',
    [start('prices'), { cmd: 'o:house' }, 'Два'],
    ['menu', 'Спасибо! Передал администратору.', 'push'],
  ],
  [
    'text instead of a press is for the administrator',
    [start('prices'), 'Забор'],
    ['step', '', ''],
  ],
  ['so is text beside the menu', ['Здравствуйте'], ['menu', '', '']],
  [
    'what was collected for the garage outlives a silence',
    [start('news'), photo, { action: 'timeout_6h' }],
    ['closed', '', 'draft'],
  ],
  [
    'the bot is silent after the administrator',
    [{ action: 'operator' }, 'Спасибо'],
    ['paused', '', ''],
  ],
])('%s', (_, steps, end) => {
  expect(play(...steps)).toEqual(end);
});

test('every template can be played to its end', () => {
  // The first element of the result is the state. A scenario without steps would finish at once
  // and give 'menu' here.
  const first = (scenario: BotScenario) => play(start(scenario.id))[0];
  expect(templates.map(first)).toEqual(templates.map(() => 'step'));
});
