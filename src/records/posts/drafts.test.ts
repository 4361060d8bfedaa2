import { DraftCreateSchema, DraftSchema } from '@/records/posts/drafts';
import { getIssues } from '@/testing/getIssues';

test('a draft is not made without a text, but may have lost it', () => {
  expect(getIssues(DraftCreateSchema, { text: ' ' })).toEqual([
    'text: Draft text must not be empty',
  ]);
  expect(getIssues(DraftSchema, { text: '' })).toEqual([]);
});
