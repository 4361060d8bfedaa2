import { emptyBotConfig } from '@/records/bot/botConfig';
import {
  type Settings,
  SettingsCreateSchema,
  SettingsReadSchema,
} from '@/records/settings/settings';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import { buildSettingsPayload, formFromServer } from './settingsForm';

const group = { group_id: '1', display_name: 'Афиша' };
const record = (fields: object) => SettingsReadSchema.parse({ vk_token: '', ...fields });

test('a record’s own defaults are the form’s, but for the AI gateway', () => {
  const { aiProvider, ...form } = formFromServer(null);
  const { aiProvider: stored, ...fromRecord } = formFromServer(record({}));
  expect([aiProvider, stored]).toEqual(['openrouter', 'groq']);
  expect(form).toEqual(fromRecord);
  const nulls = Object.fromEntries(Object.keys(record({})).map((key) => [key, null]));
  const read = readSettingsRecord({ ...nulls, vk_token: '', groups: [] });
  expect(formFromServer(read)).toEqual(formFromServer(record({})));
});

test('whatever is changed in a form comes back from what its save sends', () => {
  const changed = Object.entries(
    record({
      ...{ garage_auto_delete_hours: 3, trash_auto_clean_hours: 3, comments_group_id: '1' },
      ...{ ai_custom_buttons: [{ label: 'a', prompt: 'b' }], ai_hidden_presets: ['hook'] },
      text_replacements: [{ find: 'a', replace: 'b' }],
    }),
  ).map(([name, value]) => {
    if (typeof value === 'boolean') return [name, !value];
    if (typeof value === 'number') return [name, value + 1];
    return [name, typeof value === 'string' ? `${value}2` : value];
  });
  const form = formFromServer(Object.fromEntries(changed));
  expect(formFromServer(buildSettingsPayload(form, null) as unknown as Settings)).toEqual(form);
});

test('equal records give forms of equal text, whatever the order of their keys', () => {
  const bot = { ...emptyBotConfig(), greeting: 'Привет' };
  const turned = Object.fromEntries(Object.entries(bot).reverse());
  const [one, other] = [bot, turned].map((each) => ({
    ...record({}),
    groups: [{ ...record({ groups: [group] }).groups[0], bot: each }],
  }));
  expect(JSON.stringify(one)).not.toBe(JSON.stringify(other));
  const text = (settings: unknown) => JSON.stringify(formFromServer(settings as Settings));
  expect(text(one)).toBe(text(other));
  expect(text(one)).not.toContain('botSchemaError');
});

test('the body carries the form, what only the record knows, and nothing that others save', () => {
  const stored = record({
    groups: [{ ...group, bot: { version: 1 }, comment_guard: { enabled: true } }],
    tg_chat_id: '@afisha',
    narodmon_device_ids: [5],
    timezone: 'Europe/Samara',
  });
  const form = formFromServer(stored);
  const unnamed = form.groups.map((draft) => ({ ...draft, display_name: ' ' }));
  const body = buildSettingsPayload({ ...form, vkToken: ' key ', groups: unnamed }, stored);
  expect(body.groups).toMatchObject([{ display_name: '1', bot: { version: 1 } }]);
  expect(body).toMatchObject({
    vk_token: 'key',
    tg_chat_id: '@afisha',
    narodmon_device_ids: [5],
    ord_self_org_type: 'fl',
  });
  expect(formFromServer(stored).groups[0]).toMatchObject({ bot: null, botSchemaError: true });
  expect(Object.keys(body)).toHaveLength(52);
  expect(Object.keys(body.groups[0] ?? {})).toHaveLength(12);
  const written = Object.keys(SettingsCreateSchema.shape);
  expect(Object.keys(body).filter((key) => !written.includes(key))).toEqual([]);
});
