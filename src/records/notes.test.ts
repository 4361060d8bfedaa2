import { NoteCreateSchema } from '@/records/notes';
import { getIssues } from '@/testing/getIssues';

test('a note may be empty, but not longer than the service takes', () => {
  expect(getIssues(NoteCreateSchema, { text: '' })).toEqual([]);
  expect(getIssues(NoteCreateSchema, { text: 'я'.repeat(65537) })).toEqual([
    'text: Note text must be at most 65536 characters',
  ]);
});
