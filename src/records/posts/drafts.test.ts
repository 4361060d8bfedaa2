import { DraftCreateSchema, DraftSchema } from '@/records/posts/drafts';
import { issuesOf } from '@/testing/issuesOf';

test('a draft is not made without a text, but may have lost it', () => {
  expect(issuesOf(DraftCreateSchema, { text: ' ' })).toEqual([
    'text: Draft text must not be empty',
  ]);
  expect(issuesOf(DraftSchema, { text: '' })).toEqual([]);
});
