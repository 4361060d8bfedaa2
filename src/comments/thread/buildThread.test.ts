/*
 * Checks which rows a thread turns into and which deleted comments VK still lists. `shown`
 * shortens the rows to texts such as 'comment 2', so that a whole thread can be compared at once.
 */
import { WallCommentSchema } from '@/records/vk/vk';
import { buildThread, findStillListed } from './buildThread';

const comment = (id: number, more = {}) => WallCommentSchema.parse({ id, text: `${id}`, ...more });
const thread = (count: number, ...items: object[]) => ({ thread: { count, items } });
const shown = (...args: Parameters<typeof buildThread>) =>
  buildThread(...args).map((row) =>
    row.kind === 'more' ? `${row.count} more` : `${row.kind} ${row.comment.id}`,
  );

test('a deleted comment keeps its place only for the answers that hang on it', () => {
  const comments = [
    comment(1, { deleted: true, ...thread(1, { id: 2 }) }),
    comment(3, { deleted: true }),
    comment(4, thread(15, { id: 5 }, { id: 6, deleted: true })),
    comment(7, thread(1, { id: 8 })),
  ];
  // Comment 3 goes because nothing hangs on it. Comment 4 has 15 answers of which two were sent,
  // so 13 are left, although the deleted 6 isn't shown.
  expect(shown(comments, -9, [])).toEqual([
    'deleted 1',
    'comment 2',
    'comment 4',
    'comment 5',
    '13 more',
    'comment 7',
    'comment 8',
  ]);
  // Just deleted in the app, while VK still returns them. The same ids on another wall don't count.
  expect(shown(comments.slice(3), -9, ['9_7', '9_8'])).toEqual([]);
  // 3 is left out because VK itself already marks it as deleted.
  expect(findStillListed(comments, -9, ['9_3', '9_7', '9_8'])).toEqual(['9_7', '9_8']);
  expect(shown(comments.slice(3), -9, ['10_7', '9_8'])).toEqual(['comment 7']);
});
