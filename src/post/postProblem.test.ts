/*
 * Runs postProblem over a table of posts: each row has a name, a post, and either a pattern that
 * the message must match or null for a post without a problem.
 */
import { postProblem } from './postProblem';

const photo = { type: 'photo', url: '/a.jpg' } as const;

// The source counts with the two line breaks before it: 16,380 + 2 + 15 signs make 16,397, which
// is 13 over the limit of 16,384.
test.each([
  ['nothing at all', { text: ' ', attachments: [] }, /пуст/],
  ['photos alone', { text: '', attachments: [photo] }, null],
  [
    'photos alone in a new post',
    { text: '', attachments: [photo], needsText: true },
    /Добавьте текст/,
  ],
  ['as much as fits', { text: 'а'.repeat(16_384), attachments: [] }, null],
  ['one sign too many', { text: 'а'.repeat(16_385), attachments: [] }, /уберите 1 знак$/],
  [
    'a text that fits only without its source',
    { text: 'а'.repeat(16_380), attachments: [], sourceLine: 'Источник: Город' },
    /вместе с источником слишком длинный: уберите 13 знаков$/,
  ],
  ['as many photos as a post takes', { text: 'а', attachments: Array(10).fill(photo) }, null],
  ['one photo too many', { text: 'а', attachments: Array(11).fill(photo) }, /^Максимум 10/],
  ['a story without a photo', { text: 'Ярмарка', attachments: [], isStory: true }, /фото/],
])('%s', (_, post, expected) => {
  const problem = postProblem(post);
  if (expected) expect(problem).toMatch(expected);
  else expect(problem).toBeNull();
});
