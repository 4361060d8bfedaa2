import { Alert } from 'react-native';
import { formFromServer, newGroupDraft, type SettingsForm } from '@/core/settings/settingsForm';
import { emptyBotConfig } from '@/records/bot/botConfig';
import { getFirstBase, makeFrom } from './firstBase';
import { createSettingsEditsStorage, tellOfLostEdits } from './settingsEdits';

test('unsaved settings lie in the secure storage of the phone until they are dropped', async () => {
  const record = formFromServer(null);
  const edits = (utmSource: string) =>
    ({ value: { ...record, utmSource }, bases: [record] }) as const;
  const storage = createSettingsEditsStorage();
  void storage.save(edits('первое'));
  await storage.save(edits('второе'));
  expect(await storage.read()).toEqual(edits('второе'));
  void storage.save(edits('третье'));
  await storage.delete();
  expect(await storage.read()).toBeUndefined();
});

test('after a restart a removed community is compared with all that it had', async () => {
  const group = newGroupDraft('1', 'Город');
  const { comment_guard } = group.others;
  const others = { ...group.others, comment_guard: { ...comment_guard, flood: true } };
  const record = { ...formFromServer(null), groups: [{ ...group, others }] };
  const storage = createSettingsEditsStorage();
  await storage.save({ value: { ...record, groups: [] }, bases: [record] });
  expect((await storage.read())?.bases).toEqual([record]);
});

test('after a restart the form still knows what a first bot was made from', async () => {
  const offered = { ...emptyBotConfig(), greeting: 'Здравствуйте' };
  const record = formFromServer(null);
  const groups = [
    { ...newGroupDraft('1', 'Город'), bot: { ...makeFrom(offered), greeting: 'Привет' } },
  ];
  const storage = createSettingsEditsStorage();
  await storage.save({ value: { ...record, groups }, bases: [record] });
  const bot = (await storage.read())?.value.groups[0]?.bot;
  expect(bot).toMatchObject({ greeting: 'Привет' });
  expect(bot && getFirstBase(bot)).toEqual(offered);
});

test('a typed community key that gives way to another new one is told, one’s own saved key is not', () => {
  const told = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const withKey = (community_token: string): SettingsForm => ({
    ...formFromServer(null),
    groups: [{ ...newGroupDraft('1', 'Город'), community_token }],
  });
  const typed = { value: withKey('мой'), bases: [withKey('')] } as const;
  for (const stored of ['мой', '***']) {
    tellOfLostEdits({ value: withKey(stored), bases: [withKey(stored)] }, typed);
  }
  expect(told).not.toHaveBeenCalled();
  tellOfLostEdits({ value: withKey('чужой'), bases: [withKey('чужой')] }, typed);
  expect(told).toHaveBeenCalledTimes(1);
  expect(told.mock.calls[0]?.[0]).toContain('«Город»');
});
