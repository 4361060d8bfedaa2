/*
 * Checks how refused requests become a field to point at or a message to show. The table feeds
 * each case through both shapes of error body that the reader accepts, with a small request whose
 * second group has a bot.
 */
import { AxiosError, type AxiosResponse } from 'axios';
import { botFlowError, settingsBotValidationIssue } from './botErrors';

const refusal = (data: object, status = 422) =>
  new AxiosError('Refused', undefined, undefined, undefined, { status, data } as AxiosResponse);

const option = (then: unknown) =>
  Object.fromEntries([
    ['id', 'o_1'],
    ['then', then],
  ]);
/**
 * Both options have the id `o_1`, and a lookup by id takes the first, so `then` is a reply. Its
 * empty text doesn't matter: the form is told by the key `reply` being present.
 */
const steps = [{ id: 'q_1', options: [option({ reply: '' }), option('next')] }];
/**
 * Paths name a group by its position in the request, so `groups.1` means the community with id
 * '2'.
 */
const groups = [
  { group_id: '1', bot: null },
  { group_id: '2', bot: { scenarios: [{ id: 'faq', steps }] } },
];
/**
 * The service's path uses positions, whereas the expected fields have the ids `faq`, `q_1` and
 * `o_1` in their place.
 */
const inOption = 'groups.1.bot.2.scenarios.0.steps.0.options.0.then';

test.each([
  [
    'a field of a bot',
    [[inOption.replace('options.0.then', 'prompt'), 'Нет итога']],
    'scenarios.faq.steps.q_1.prompt',
  ],
  [
    'an option: only the form that it has counts',
    [
      [`${inOption}.literal['next']`, 'Нет итога'],
      [`${inOption}.BotScenarioRef.scenario`, 'Нет итога'],
      [`${inOption}.BotReply.reply`, 'Нет итога'],
    ],
    'scenarios.faq.steps.q_1.options.o_1.then.reply',
  ],
  ['a bot as a whole', [['body → groups → 1 → bot', 'Нет итога']], 'scenarios'],
  [
    'a community that the request did not have',
    [['groups.7.bot.greeting', 'Нет итога']],
    undefined,
  ],
  ['another field', [['groups.1.hashtags', 'Нет итога']], undefined],
])('the service refuses %s', (_case, entries, field) => {
  const details = entries.map(([field, message]) => ({ field, message }));
  // The same entries as a `loc` array: 'body → groups → 1 → bot' becomes four parts, which the
  // reader joins with dots again.
  const detail = entries.map(([field = '', msg]) => ({ loc: field.split(/\.| → /), msg }));
  // The expected message differs from the one sent, because the issue's text is reworded for the
  // user on the way.
  const issue = field === undefined ? null : { groupId: '2', field, message: 'Нет ответа' };
  expect(settingsBotValidationIssue(refusal({ error: { details } }), groups)).toEqual(issue);
  expect(settingsBotValidationIssue(refusal({ detail }), groups)).toEqual(issue);
  // Only status 422 is read as a refusal of fields, so the same body with 409 gives no issue.
  expect(settingsBotValidationIssue(refusal({ detail }, 409), groups)).toBeNull();
});

test('a refused test dialogue asks to begin anew', () => {
  // Each entry lacks one half, so both default texts appear. The advice to begin anew comes from
  // 'data' in the first field.
  const details = [{ field: 'data.sc' }, { message: 'Слишком длинно' }];
  expect(botFlowError(refusal({ error: { details } }), 'Не вышло')).toBe(
    'data.sc: Проверьте значение\nНастройки: Слишком длинно Начните проверку заново: состояние диалога не подходит или превышает допустимый размер.',
  );
  // An error that isn't from axios has no reply to read, so the caller's fallback is returned.
  expect(botFlowError(new Error('Broken'), 'Не вышло')).toBe('Не вышло');
});
