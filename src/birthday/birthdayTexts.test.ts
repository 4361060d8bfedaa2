import type { BirthdayRun } from '@/records/settings/birthday';
import { formatCoverage, runPostId, runSubtitle, runTone, timeToDate } from './birthdayTexts';

const run = (fields: Partial<BirthdayRun>): BirthdayRun => ({
  covered_start: '2027-01-02',
  covered_end: '2027-01-02',
  status: 'posted',
  attempts: 1,
  names_count: 0,
  skipped_count: 0,
  posts_count: 0,
  vk_post_id: 7,
  error: null,
  created_at: '',
  updated_at: '',
  ...fields,
});

test.each<[Partial<BirthdayRun>, ...(string | undefined)[]]>([
  [{ names_count: 48, skipped_count: 2, posts_count: 1 }, 'поздравили 48 из 50', 'warn', '-5_7'],
  [{ names_count: 121, posts_count: 3 }, '121 именинник · 3 поста', undefined, '-5_7'],
  [{ names_count: 3, error: ' без картинки ' }, '3 именинника · без картинки', 'warn', '-5_7'],
  [{ status: 'error', posts_count: 2 }, 'вышло 2 поста · ошибка: неизвестная', 'err', '-5_7'],
  [{ status: 'error', error: 'нет доступа' }, 'ошибка: нет доступа', 'err', undefined],
  [{ status: 'empty', vk_post_id: null }, 'именинников нет', undefined, undefined],
  [{ status: 'pending' }, 'публикуется…', undefined, undefined],
])('a run %j', (fields, text, tone, postId) => {
  const told = run(fields);
  expect([runSubtitle(told), runTone(told), runPostId('-5', told)]).toEqual([text, tone, postId]);
  expect(runPostId('gorod', told)).toBeUndefined();
});

test('covered days and times of the day', () => {
  expect(formatCoverage('2027-01-02', '2027-01-02')).toBe('02.01');
  expect(formatCoverage('2027-01-30', '2027-02-05')).toBe('30.01–05.02');
  const day = new Date(2027, 0, 2, 20, 15);
  expect(timeToDate('7:30', day)).toEqual(new Date(2027, 0, 2, 7, 30));
  expect(timeToDate('скоро', day)).toEqual(new Date(2027, 0, 2, 9, 0));
});
