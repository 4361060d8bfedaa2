import type { Template } from '@/records/posts/templates';
import type { GroupEntry } from '@/records/settings/settings';
import type { Shortcut } from '@/records/shortcuts';
import { buildPatch, chooseGroup, toParams } from './shortcutForm';
import { readTemplateMedia } from './useShortcutActions';

const fields = { type: '', label: '', url: '', parserId: '', templateId: '', groupId: '' };
const stored = {
  params: { template_id: '1', template_text: 'Итоги недели', avatar_url: 'a.png' },
} as Partial<Shortcut> as Shortcut;
const template = { id: '1', text: 'Итоги месяца', attachments: [] as Template['attachments'] };

test.each([
  ['is not loaded yet', '1', undefined, { template_text: 'Итоги недели' }],
  ['was deleted', '1', [], { template_text: 'Итоги недели' }],
  ['has another text by now', '1', [template], { template_text: 'Итоги месяца' }],
  ['is another one', '2', [template], {}],
])('a shortcut whose template %s keeps a text to open', (_, templateId, templates, copied) => {
  const choices = { groups: [], templates: templates as Template[] | undefined };
  const params = toParams({ ...fields, type: 'open_template', templateId }, choices, stored);
  expect(params).toEqual({ template_id: templateId, ...copied });
});

test.each([
  ['Сообщество', 'Очень длинное имя сообщества '],
  ['Город', 'Очень длинное имя сообщества '],
  ['Моё', 'Моё'],
])(
  'a shortcut called "%s" is called "%s" after another community was chosen',
  (label, expected) => {
    const groups = [
      { group_id: '1', display_name: 'Город' },
      { group_id: '2', display_name: 'Очень длинное имя сообщества 👩‍🍳' },
    ] as GroupEntry[];
    const chosen = { ...fields, type: 'switch_group', label, groupId: '1' };
    const changes = chooseGroup(chosen, groups[1] as GroupEntry, groups);
    expect({ ...chosen, ...changes }).toMatchObject({ label: expected, groupId: '2' });
  },
);

test('the composer gets every attachment of a template as it is, and an older one as a photo', () => {
  const kept = ['a.jpg', { type: 'doc', url: 'c.pdf', title: 'Меню', ext: 'pdf' }];
  const list = [...kept, { url: 'b.jpg' }, {}, null];
  const read = readTemplateMedia(JSON.stringify(list));
  expect(read).toEqual([...kept, { type: 'photo', url: 'b.jpg' }]);
  expect(readTemplateMedia('[{')).toBeUndefined();
});

test('a shortcut of a newer version is renamed, and still opens what it did', () => {
  const newer = { shortcut_type: 'open_chat', label: 'Чат', params: { url: 'a' } };
  const start = { ...fields, type: 'open_chat', label: 'Чат', url: 'a' };
  const patch = buildPatch({ ...start, label: 'Наш чат' }, start, { groups: [] }, newer as never);
  expect(patch).toEqual({ label: 'Наш чат' });
});

test('a shortcut with another address loses the picture of the old one, and keeps what a newer version has set', () => {
  const params = { url: 'a', avatar_url: 'a.png', colour: 'red' };
  const stored = { shortcut_type: 'open_vk_group', label: 'Бот', params };
  const start = { ...fields, type: 'open_vk_group', label: 'Бот', url: 'a' };
  const patch = buildPatch({ ...start, url: 'b' }, start, { groups: [] }, stored as never);
  expect(patch.params).toEqual({ url: 'b', colour: 'red' });
});
