import { Alert } from 'react-native';
import { formFromServer, newGroupDraft, type SettingsForm } from '@/core/settings/settingsForm';
import { emptyBotConfig } from '@/records/bot/botConfig';
import type { Edits } from '@/ui/form/createRecordForm';
import { getFirstBase, makeFrom } from './firstBase';
import { settingsEditsFormat, tellOfLostEdits } from './settingsEdits';

/** The edits after a restart of the app. */
function reopen(edits: Edits<SettingsForm>) {
  const { write, read } = settingsEditsFormat;
  return read(JSON.parse(JSON.stringify(write(edits))));
}

test('after a restart a removed community is compared with all that it had', () => {
  const group = newGroupDraft('1', 'Город');
  const { comment_guard } = group.others;
  const others = { ...group.others, comment_guard: { ...comment_guard, flood: true } };
  const record = { ...formFromServer(null), groups: [{ ...group, others }] };
  expect(reopen({ value: { ...record, groups: [] }, bases: [record] })?.bases).toEqual([record]);
});

test('after a restart the form still knows what a first bot was made from', () => {
  const offered = { ...emptyBotConfig(), greeting: 'Здравствуйте' };
  const record = formFromServer(null);
  const groups = [
    { ...newGroupDraft('1', 'Город'), bot: { ...makeFrom(offered), greeting: 'Привет' } },
  ];
  const bot = reopen({ value: { ...record, groups }, bases: [record] })?.value.groups[0]?.bot;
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
