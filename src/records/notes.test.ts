import { issuesOf } from '@/records/issuesOf';
import {
  DraftCreateSchema,
  DraftSchema,
  NoteCreateSchema,
  ShortcutCreateSchema,
  ShortcutReadSchema,
  ShortcutUpdateSchema,
  TemplateCreateSchema,
} from '@/records/notes';

const long = 'я'.repeat(65537);
const shortcut = { shortcut_type: 'create_post', label: 'Пост' };

test.each([
  [NoteCreateSchema, { text: '' }, []],
  [NoteCreateSchema, { text: long }, ['text: Note text must be at most 65536 characters']],
  [
    TemplateCreateSchema,
    { title: 'я'.repeat(101), text: long },
    ['title: Title must be at most 100 characters', 'text: Text must be at most 65536 characters'],
  ],
  [DraftCreateSchema, { text: ' ' }, ['text: Draft text must not be empty']],
  [DraftSchema, { text: '' }, []],
  [ShortcutReadSchema, { sort_order: 25 }, []],
])('%#: %j', (schema, body, issues) => {
  expect(issuesOf(schema, body)).toEqual(issues);
});

test('the row of shortcuts has its bounds, and a shortcut keeps its kind', () => {
  expect(ShortcutCreateSchema.safeParse({ ...shortcut, sort_order: 11 }).success).toBe(false);
  expect(ShortcutCreateSchema.safeParse({ ...shortcut, label: 'я'.repeat(31) }).success).toBe(
    false,
  );
  expect(ShortcutUpdateSchema.parse(shortcut)).toEqual({ label: 'Пост' });
});
