import { cardTimerOf, pickDay, pickTime } from './cardTimer';

const at = (text: string) => new Date(`2027-01-${text}`);
const empty = { day: '', time: '' };

test.each([
  [
    'a day alone: the next full hour',
    '15T14:20',
    () => pickDay(empty, at('15T00:00'), at('15T14:20')),
    '15T15:00',
  ],
  [
    'a later day',
    '15T14:20',
    () => pickDay({ day: '', time: '09:00' }, at('16T00:00'), at('15T14:20')),
    '16T09:00',
  ],
  [
    'a time alone: today',
    '15T14:20',
    () => pickTime(empty, at('01T18:30'), at('15T14:20')),
    '15T18:30',
  ],
])('%s', (_, _now, pick, moment) => {
  const { timer, scheduledAt } = pick();
  expect(scheduledAt).toBe(at(moment).toISOString());
  expect(cardTimerOf(scheduledAt)).toEqual(timer);
});

test('a moment already past is not sent; the next pick completes it', () => {
  const now = at('15T14:20');
  const early = pickTime(empty, at('15T09:00'), now);
  expect(early).toEqual({ timer: { day: '', time: '09:00' }, scheduledAt: null });
  expect(pickDay(early.timer, at('16T00:00'), now).scheduledAt).toBe(at('16T09:00').toISOString());

  const lateEvening = at('15T23:20');
  const today = pickDay(empty, at('15T00:00'), lateEvening);
  expect(today).toEqual({ timer: { day: '2027-01-15', time: '' }, scheduledAt: null });
  expect(pickTime(today.timer, at('15T23:40'), lateEvening).scheduledAt).toBe(
    at('15T23:40').toISOString(),
  );
});
