/*
 * Pins down how a community's id is stored, which defaults a new entry takes, and where the schema
 * for reading the settings differs from the one for saving them.
 */
import {
  GroupEntrySchema,
  SettingsCreateSchema,
  SettingsReadSchema,
  storedGroupId,
} from '@/records/settings/settings';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import { getIssues } from '@/testing/getIssues';

// A prefix goes only if nothing but digits follows, so 'club123' is cut and 'club12a' is not.
// '100%' is no valid percent-encoding and must come back as typed instead of throwing.
test.each([
  [' club123 ', '123'],
  ['PUBLIC123', '123'],
  ['group123', '123'],
  ['-123', '123'],
  ['event123', 'event123'],
  ['club12a', 'club12a'],
  ['@razude_news', 'razude_news'],
  ['razude_news/?w=wall-1_2', 'razude_news'],
  ['https://vk.com/club5?w=wall-5_1', '5'],
  ['m.vk.ru/razude_news/photos', 'razude_news'],
  ['https://www.vk.com/%D0%BA%D0%BB%D1%83%D0%B1', 'клуб'],
  ['100%', '100%'],
  ['  ', ''],
])('the community %j is stored under %j', (typed, stored) => {
  expect(storedGroupId(typed)).toBe(stored);
});

test('a community entry takes its defaults, those of the guard and the greetings too', () => {
  expect(GroupEntrySchema.parse({ group_id: 'club5', display_name: 'Афиша' })).toMatchObject({
    group_id: '5',
    watermark_dedup: true,
    bot: null,
    comment_guard: { enabled: false, links_external: true, links_action: { reply: '', ban: null } },
    birthday: { enabled: false, period: 'day', post_time: '09:00', image_url: null },
  });
});

test('a community stays although its id is a number: the next save would remove it', () => {
  // The id is the number 5, where `GroupEntrySchema` wants a string. The reader has to turn it
  // into '5' and not drop the entry.
  const record = readSettingsRecord({
    vk_token: '',
    groups: [{ group_id: 5, display_name: 'Афиша' }],
  });
  expect(record?.groups).toMatchObject([{ group_id: '5', display_name: 'Афиша' }]);
});

test('a client may leave out the lists of its editor, and may not overfill them', () => {
  const { vk_token, text_replacements, backend_host } = SettingsCreateSchema.parse({});
  expect({ vk_token, text_replacements, backend_host }).toEqual({
    vk_token: '',
    text_replacements: undefined,
    backend_host: 'localhost',
  });
  // `vk_token` has no default when the settings are read, so `{}` fails. Once it is given, the
  // missing list becomes [], where the save schema above left it undefined.
  expect(SettingsReadSchema.safeParse({}).success).toBe(false);
  expect(SettingsReadSchema.parse({ vk_token: '' }).text_replacements).toEqual([]);

  const button = { label: 'Короче', prompt: 'Сократи' };
  // The input names the buttons first, yet the issues of `groups` come first, as the fields stand
  // in the schema. Four buttons are one too many, and the faults of the fourth are listed before
  // that of the whole list.
  expect(
    getIssues(SettingsCreateSchema, {
      ai_custom_buttons: [button, button, button, { label: '', prompt: '' }],
      groups: [{ group_id: '', display_name: '' }],
    }),
  ).toEqual([
    'groups.0.group_id: Group ID is required',
    'groups.0.display_name: Display name is required',
    'ai_custom_buttons.3.label: Label is required',
    'ai_custom_buttons.3.prompt: Prompt is required',
    'ai_custom_buttons: Допустимое число элементов: 0–3',
  ]);
});
