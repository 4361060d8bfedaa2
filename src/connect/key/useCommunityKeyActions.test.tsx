/*
 * Drives the key actions against a test service, from the entered text through check and
 * confirmation to the stored settings. The dialog is replaced by a mock that records its question
 * in `asked`, and a test answers it by pressing a label. Results are read back from the service,
 * so the tests see what was really saved and not just the hook's state.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { Linking } from 'react-native';
import type { AlertButton } from '@/platform/dialogs/alert';
import type { Settings } from '@/records/settings/settings';
import { signInTestAccount } from '@/testing/testSignIn';
import { KITCHEN, SHELTER, TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { communityKey, ownKey } from '../../../service/vk/demoKeys';
import { buildCommunitySettingsUrl } from './buildCommunitySettingsUrl';
import { useCommunityKeyActions } from './useCommunityKeyActions';

/**
 * The latest dialog, or undefined if none has appeared since `openActions` reset it.
 */
let asked: { title: string; text?: string; press: (label: string) => void } | undefined;
jest.mock('@/platform/dialogs/alert', () => ({
  showAlert: (title: string, text: string, buttons: AlertButton[]) => {
    // A label that matches no button does nothing, so a typo shows up only in the expectations
    // that follow.
    const press = (label: string) => buttons.find((button) => button.text === label)?.onPress?.();
    asked = { title, text, press };
  },
}));

const service = testService();

const row = (id: number | string, name: string) =>
  ({ id: String(id), name, hasKey: false, skipped: false, role: 'unknown' }) as const;
const kitchen = row(KITCHEN, 'Тёплая кухня');

/**
 * Signs in with two communities that have no key yet, one stored by number and one by short name.
 * Their order is the order of the array from `tokens`.
 */
async function openActions() {
  asked = undefined;
  const groups = [
    { group_id: String(KITCHEN), display_name: 'Тёплая кухня' },
    { group_id: 'gorod_u_morya', display_name: 'Город' },
  ];
  const data = connectedAccount({ groups });
  const account = await signInTestAccount(service.url, { data });
  const onSaved = jest.fn();
  const { result } = await renderHook(() => useCommunityKeyActions({ onSaved }));
  const tokens = async () =>
    (await account.request<Settings>('GET', '/settings')).groups.map((one) => one.community_token);
  return { account, result, onSaved, tokens };
}

/**
 * With an empty `end` the key runs to the very end of the address and counts as cut off; a
 * parameter after it shows that it is complete.
 */
const address = (key: string, end: string) =>
  `https://oauth.vk.ru/blank.html#access_token_1=${key}${end}`;

// Each case gives its name, the text submitted and a part of the expected error. The word «ключ»
// has 4 characters, below the 20 from which a key is masked in VK's reason, so the reason stays
// readable.
test.each([
  [
    'another community’s',
    communityKey(SHELTER),
    'ключ сообщества «Приют „Добрая лапа“», а нужен для «Тёплая кухня»',
  ],
  ['a personal one', ownKey, 'доступ к личной странице'],
  ['without the right to messages', communityKey(KITCHEN, false), 'нет права на сообщения'],
  ['a word of the reason itself', 'ключ', 'не принял ключ'],
  ['one cut off in its address', address(communityKey(KITCHEN), ''), 'не полностью'],
])(
  'a key that won’t do (%s) is refused with the reason and never shown',
  async (_, key, reason) => {
    const { result, tokens } = await openActions();
    await act(() => result.current.submit(kitchen, key));
    expect(result.current.error).toContain(reason);
    expect(result.current.error).not.toContain('vk1.a');
    expect(result.current.busy).toBe(false);
    // A refused key must not reach the confirmation, and both communities stay without one.
    expect(asked).toBeUndefined();
    expect(await tokens()).toEqual(['', '']);
  },
);

test('a community’s key is saved once confirmed, and the clipboard loses it', async () => {
  const { account, result, onSaved, tokens } = await openActions();
  const key = communityKey(KITCHEN);
  const copied = address(key, '&expires_in=0');
  testDevice.clipboard = copied;
  // The reply carries a token other than the one sent, to tell apart which of the two gets stored.
  const body = { ok: true, is_community: true, group_id: KITCHEN, token: `${key}-stored` };
  await account.fault({ path: '/verify/vk-token', status: 200, body });
  await act(() => result.current.submit(kitchen, copied));
  // The whole address was submitted, but only the key inside it goes to the service.
  expect((await account.log('POST', '/verify/vk-token'))[0]?.body).toEqual({ token: key });
  // The check alone saves nothing; that waits for the button.
  expect(onSaved).not.toHaveBeenCalled();

  await act(async () => asked?.press('Сохранить'));
  await waitFor(() => expect(onSaved).toHaveBeenCalledWith(kitchen));
  expect(await tokens()).toEqual([`${key}-stored`, '']);
  // The clipboard held the address around the key, and it is emptied all the same.
  expect(testDevice.clipboard).toBe('');
});

test('a community stored under its short name takes the key that the user says is its own', async () => {
  const { result, onSaved, tokens } = await openActions();
  // A short name can't be compared with the number VK returns, so nothing is refused and the
  // question names both communities: VK's «Город у моря» and the stored «Город».
  await act(() => result.current.submit(row('gorod_u_morya', 'Город'), communityKey(TOWN)));
  expect([asked?.title, asked?.text]).toEqual([
    'Ключ сообщества «Город у моря» работает',
    'Сохранить для «Город»?',
  ]);
  await act(async () => asked?.press('Сохранить'));
  await waitFor(() => expect(onSaved).toHaveBeenCalled());
  expect(await tokens()).toEqual(['', communityKey(TOWN)]);
});

test('a key for a community that was removed meanwhile stays on the clipboard', async () => {
  const { account, result, onSaved } = await openActions();
  testDevice.clipboard = communityKey(KITCHEN);
  await act(() => result.current.submit(kitchen, testDevice.clipboard));
  const stored = await account.request<Settings>('GET', '/settings');
  // Removes the communities between the check and the confirmation, so the save finds no target.
  // It throws before the clipboard is touched, which leaves the key there for another try.
  await account.request('POST', '/settings', { ...stored, groups: [] });
  await act(async () => asked?.press('Сохранить'));
  await waitFor(() => expect(result.current.error).toContain('«Тёплая кухня» больше нет'));
  expect(onSaved).not.toHaveBeenCalled();
  expect(testDevice.clipboard).toBe(communityKey(KITCHEN));
});

test('VK’s page of the keys opens for a number, a short name and a link', async () => {
  // Opening fails on purpose, so one call shows both the address and the error text.
  const open = jest.spyOn(Linking, 'openURL').mockRejectedValue(new Error('no browser'));
  const { result } = await openActions();
  await act(async () => result.current.openVk(kitchen));
  expect(open).toHaveBeenCalledWith(`https://vk.ru/club${KITCHEN}?act=tokens`);
  expect(result.current.error).toBe('Не удалось открыть ВКонтакте.');
  // A short name goes into the address as it is; the prefix `club` is for plain numbers.
  expect(buildCommunitySettingsUrl('@afisha')).toBe('https://vk.ru/afisha?act=tokens');
  expect(buildCommunitySettingsUrl('https://example.com/afisha')).toBeNull();
});
