import { act, waitFor } from '@testing-library/react-native';
import { changeAccountSession } from '@/core/session/accountSession';
import { onToast, type Toast } from '@/core/toast';
import type { AlertButton } from '@/platform/dialogs/alert';
import { BotConfigAnySchema, type BotConfigV2 } from '@/records/bot/bot';
import type { Settings } from '@/records/settings/settings';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { demoBot } from '../../../../service/demo/bots';
import { SHELTER, TOWN } from '../../../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../../../service/demo/connectedAccount';
import type { TestAccount } from '../../../../service/testing/testAccount';
import { testService } from '../../../../service/testing/testService';
import { communityKey } from '../../../../service/vk/demoKeys';
import { SettingsFormProvider, useSettingsForm } from '../../form/SettingsFormProvider';
import { useBotConfigDraft } from './useBotConfigDraft';
import { useBotToggle } from './useBotToggle';

const service = testService();
const town = String(TOWN);

const mockAlerts: string[] = [];
jest.mock('@/platform/dialogs/alert', () => ({
  showAlert: (title: string, _text: string, buttons: AlertButton[]) => {
    mockAlerts.push(title);
    buttons.at(-1)?.onPress?.();
  },
}));
beforeEach(() => mockAlerts.splice(0));

async function openBot(
  fields: { group_id?: string; [field: string]: unknown } = {},
  settings: object = { ord_api_token: 'ord' },
) {
  const groups = connectedGroups().map((group) =>
    group.group_id === town ? { ...group, ...fields } : group,
  );
  const account = await signInTestAccount(service.url, {
    data: {
      ...connectedAccount({ groups, ...settings }),
      garage: [{ target_group: fields.group_id ?? town }],
    },
  });
  const { result, unmount } = await renderSignedIn(
    () => ({
      form: useSettingsForm(),
      draft: useBotConfigDraft(fields.group_id ?? town),
      toggle: useBotToggle(),
    }),
    SettingsFormProvider,
  );
  await waitFor(() => expect(result.current.draft.cfg).toBeTruthy());
  return { account, now: () => result.current, leave: unmount };
}

const storedBot = async (account: TestAccount) => {
  const { groups } = await account.request<Settings>('GET', '/settings');
  return groups.find(({ group_id }) => group_id === town)?.bot as BotConfigV2;
};

const refuse = (vk: string, error_code: number) => ({
  path: '/vk/proxy',
  vk,
  status: 200,
  body: { error: { error_code, error_msg: 'Refused' } },
});
const [first, second, capabilities, longPoll] = [
  'groups.getLongPollServer',
  'messages.getConversations',
  'groups.setSettings',
  'groups.setLongPollSettings',
] as const;
const unreached = 'Не удалось проверить подключение';

test.each<[string, object[], string[], boolean]>([
  ['VK refuses the key', [refuse(second, 15)], ['Проверка не прошла'], false],
  ['VK itself has failed', [refuse(first, 10)], [unreached], true],
  ['no reception', [{ path: '/vk/proxy', vk: first, lost: 'request' }], [unreached], true],
  [
    'a key without the right to manage',
    [refuse(capabilities, 15), refuse(longPoll, 15)],
    ['Настройте бота в VK'],
    true,
  ],
  [
    'the menu refused',
    [refuse(capabilities, 15)],
    ['Не удалось включить «Возможности ботов»'],
    true,
  ],
  ['Long Poll refused', [refuse(longPoll, 15)], ['Long Poll не настроился автоматически'], true],
  [
    'the menu without an answer',
    [{ path: '/vk/proxy', vk: capabilities, status: 502 }],
    [unreached],
    true,
  ],
  [
    'Long Poll without an answer',
    [{ path: '/vk/proxy', vk: longPoll, status: 502 }],
    [unreached],
    true,
  ],
])('the test of the connection: %s', async (_case, faults, alerts, isOn) => {
  const toasts = collectToasts();
  const { account, now } = await openBot();
  await account.fault(...(faults as Parameters<typeof account.fault>));
  await now().toggle(town, true, now().draft.cfg);
  expect(mockAlerts).toEqual(alerts);
  expect(toasts.join()).not.toContain('Бот подключён к сообществу');
  expect(now().form.findGroup(town)).toMatchObject({
    bot_enabled: isOn,
    bot: isOn ? { scenarios: [{ label: 'Реклама' }, {}] } : null,
  });
});

test('a new community, whose Long Poll is still off, gets it from the test', async () => {
  const toasts = collectToasts();
  const { account, now } = await openBot();
  await now().toggle(String(SHELTER), true);
  expect(await account.vkLog(longPoll)).toHaveLength(1);
  expect(toasts).toContain('Бот подключён к сообществу «Приют „Добрая лапа“»');
});

test('who switches a new bot on and off again on the community’s card has changed nothing', async () => {
  const { now } = await openBot();
  await now().toggle(town, true);
  expect(now().form.findGroup(town)?.bot).toMatchObject({ scenarios: [] });
  await now().toggle(town, false);
  expect(now().form.isChanged).toBe(false);
});

test('a bot of the first version is switched on from its page, as the page shows it', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  const old = BotConfigAnySchema.parse({ greeting: 'Привет', ad: { enabled: true } });
  const { account, now } = await openBot({ bot: old });
  await account.fault(refuse(first, 15));
  await now().toggle(town, true, now().draft.cfg);
  expect(now().form.isChanged).toBe(false);
  await now().toggle(town, true, now().draft.cfg);
  now().form.save();
  await waitFor(() => expect(now().form.isChanged).toBe(false));
  expect(await storedBot(account)).toMatchObject({ version: 2, greeting: 'Привет' });
});

test('only the newest test counts, and what was edited during a refused one stays', async () => {
  const { account, now } = await openBot();
  await account.fault({ ...refuse(first, 15), held: 'request' });
  const refused = now().toggle(town, true, now().draft.cfg);
  await waitFor(async () => expect(await account.vkLog(first)).toHaveLength(1));
  await now().toggle(town, false);
  await now().toggle(town, true);
  await account.letGo();
  await refused;
  expect(mockAlerts).toEqual([]);
  expect(now().form.findGroup(town)?.bot_enabled).toBe(true);

  await now().toggle(town, false);
  await account.fault({ ...refuse(first, 15), held: 'request' });
  const again = now().toggle(town, true);
  now().draft.setBot({ greeting: 'Привет' });
  await account.letGo();
  await again;
  expect(mockAlerts).toEqual(['Проверка не прошла']);
  expect(now().form.findGroup(town)).toMatchObject({
    bot_enabled: false,
    bot: { greeting: 'Привет' },
  });
});

test('a test that outlives its account ends without a word and sends nothing more', async () => {
  const { account, now } = await openBot();
  await account.fault({ path: '/vk/proxy', vk: second, held: 'request' });
  const tested = now().toggle(town, true);
  await waitFor(async () => expect(await account.vkLog(second)).toHaveLength(1));
  changeAccountSession('another account');
  await account.letGo();
  await tested;
  expect(mockAlerts).toEqual([]);
  expect(await account.vkLog(capabilities)).toEqual([]);
});

test('a bot that runs with the texts of the account keeps them when it is switched off', async () => {
  const toasts = collectToasts();
  const { account, now } = await openBot({ bot_enabled: true, bot: null });
  await account.fault({ path: `/bot/${town}/config`, lost: 'request' });
  await now().toggle(town, false);
  expect(toasts).toEqual([
    'Не удалось загрузить настройки бота. Повторите выключение после загрузки.',
  ]);
  expect(now().form.isChanged).toBe(false);
  await now().toggle(town, false);
  expect(now().form.findGroup(town)).toMatchObject({
    bot_enabled: false,
    bot: { scenarios: [{ label: 'Реклама' }, {}] },
  });
});

test('a bot switched off on a slow line is off, and offered to be saved, after its page was left', async () => {
  const { account, now, leave } = await openBot({ bot_enabled: true, bot: null });
  const toasts: Toast[] = [];
  onToast((toast) => toasts.push(toast));
  await account.fault({ path: `/bot/${town}/config`, held: 'request' });
  const switched = now().toggle(town, false);
  await leave();
  await account.letGo();
  await switched;
  expect(toasts).toMatchObject([{ message: expect.stringMatching(/^Бот выключен/) }]);
  toasts[0]?.action?.onPress();
  await waitFor(async () => expect(await storedBot(account)).toBeTruthy());
});

const rename = (index: number, label: string) => (bot: Pick<BotConfigV2, 'scenarios'>) => ({
  scenarios: bot.scenarios.map((button, i) => (i === index ? { ...button, label } : button)),
});

test('two devices change different buttons at the same moment, and both stay', async () => {
  const { account, now } = await openBot({ bot: demoBot() });
  // Two edits from one render.
  const { setBot } = now().draft;
  setBot(rename(0, 'Реклама у нас'));
  setBot({ greeting: 'Привет' });

  await account.fault({ method: 'POST', path: '/settings', held: 'request' });
  now().form.save();
  await waitFor(async () => expect(await account.log('POST', '/settings')).toHaveLength(1));
  const record = await account.request<Settings>('GET', '/settings');
  const groups = record.groups.map((group) =>
    group.group_id === town
      ? { ...group, bot: { ...demoBot(), ...rename(1, 'Новость')(demoBot()) } }
      : group,
  );
  await account.request('POST', '/settings', { groups });
  now().draft.setBot(rename(2, 'Вопросы'));
  await account.letGo();

  await waitFor(() => expect(now().form.isSaving).toBe(false));
  const labels = (bot: BotConfigV2 | null | undefined) => bot?.scenarios.map(({ label }) => label);
  expect(await storedBot(account)).toMatchObject({ rev: 14, greeting: 'Привет' });
  expect(labels(await storedBot(account))).toEqual(['Реклама у нас', 'Новость', 'Частые вопросы']);
  expect(labels(now().draft.cfg)).toEqual(['Реклама у нас', 'Новость', 'Вопросы']);

  now().form.save();
  await waitFor(() => expect(now().form.isChanged).toBe(false));
  expect(labels(await storedBot(account))).toEqual(['Реклама у нас', 'Новость', 'Вопросы']);
});

test('a bot under other rules stops no save; a wrong edit is named and not sent', async () => {
  const odd = { version: 2, rev: 3, scenarios: [{ id: 'new', label: 'Игра', template: 'game' }] };
  const { account, now } = await openBot({ bot: odd });
  now().form.updateGroup(town, { hashtags: '#город' });
  now().form.save();
  await waitFor(() => expect(now().form.isChanged).toBe(false));
  expect(await storedBot(account)).toEqual(odd);

  const toasts = collectToasts();
  const message = 'Длина должна быть от 1 до 24 символов';
  now().draft.setBot({ scenarios: rename(0, '')(demoBot()).scenarios });
  now().form.save();
  await waitFor(() =>
    expect(now().form.botIssue).toEqual({
      groupId: town,
      field: 'scenarios.ad.label',
      message,
    }),
  );
  await waitFor(() => expect(toasts).toContain(`Бот · Город у моря: ${message}`));
  expect(await account.log('POST', '/settings')).toHaveLength(1);
});

test('a community stored by its short name gets its number with the bot, and loses nothing', async () => {
  const name = 'gorod_u_morya';
  const guard = { enabled: true, stop_words: [{ pattern: 'казино' }] };
  const { account, now } = await openBot({
    group_id: name,
    hashtags: '#город',
    comment_guard: guard,
    birthday: { enabled: true, text: 'С днём рождения!' },
  });
  await act(() => now().form.updateGroup(name, { display_name: 'Город' }));
  await act(() => now().toggle(name, true));
  expect(mockAlerts).toEqual([]);
  const { groups } = await account.request<Settings>('GET', '/settings');
  expect(groups.map(({ group_id }) => group_id)).not.toContain(name);
  expect(groups.find(({ group_id }) => group_id === town)).toMatchObject({
    community_token: communityKey(TOWN),
    hashtags: '#город',
    comment_guard: guard,
    birthday: { enabled: true, text: 'С днём рождения!' },
  });
  expect(await account.garage()).toMatchObject([{ target_group: town }]);
  // What he had not saved yet waits in the form.
  const edited = now().form.form.groups.filter(({ display_name }) => display_name === 'Город');
  expect(edited).toMatchObject([{ group_id: town, bot_enabled: true }]);
});
