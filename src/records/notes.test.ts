import { NoteCreateSchema } from '@/records/notes';
import { issuesOf } from '@/testing/issuesOf';

test('a note may be empty, but not longer than the service takes', () => {
  expect(issuesOf(NoteCreateSchema, { text: '' })).toEqual([]);
  expect(issuesOf(NoteCreateSchema, { text: 'я'.repeat(65537) })).toEqual([
    'text: Note text must be at most 65536 characters',
  ]);
});
