/*
 * Checks how typed polls become requests: what is trimmed or dropped, and when none is made.
 */
import { newPollForm, type PollForm, toNewPoll } from './pollForm';

const poll = (form: Partial<PollForm>) => toNewPoll({ ...newPollForm(), ...form });

test('a poll goes out with its question and the answers that are typed', () => {
  // Month 2 is March, so voting ends with the last second of 4 March in local time.
  expect(
    poll({ question: ' Какой хлеб? ', answers: ['Ржаной ', ' ', 'Белый'], lastDay: '2026-03-04' }),
  ).toEqual({
    question: 'Какой хлеб?',
    answers: ['Ржаной', 'Белый'],
    is_anonymous: true,
    is_multiple: false,
    end_date: new Date(2026, 2, 4, 23, 59, 59).toISOString(),
  });
  expect(poll({ question: ' ', answers: ['Ржаной', 'Белый'] })).toBeUndefined();
  expect(poll({ question: 'Какой хлеб?', answers: ['Ржаной', ' '] })).toBeUndefined();
});
