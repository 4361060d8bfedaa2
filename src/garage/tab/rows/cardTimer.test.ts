import { pickDay, pickTime, toCardTimer } from './cardTimer';

const at = (text: string) => new Date(`2027-01-${text}`);
const empty = { day: '', time: '' };

const afternoon = at('15T14:20');

test.each([
  ['a day alone: the next full hour', pickDay(empty, at('15T00:00'), afternoon), '15T15:00'],
  ['a time alone: today', pickTime(empty, at('01T18:30'), afternoon), '15T18:30'],
  ['both', pickDay({ day: '', time: '09:00' }, at('16T00:00'), afternoon), '16T09:00'],
])('%s', (_, { timer, scheduledAt }, moment) => {
  expect(scheduledAt).toBe(at(moment).toISOString());
  expect(toCardTimer(scheduledAt)).toEqual(timer);
});

test('a moment already past is not sent; the next pick completes it', () => {
  const early = pickTime(empty, at('15T09:00'), afternoon);
  expect(early).toEqual({ timer: { day: '', time: '09:00' }, scheduledAt: null });
  expect(pickDay(early.timer, at('16T00:00'), afternoon).scheduledAt).toBe(
    at('16T09:00').toISOString(),
  );

  const lateEvening = at('15T23:20');
  const today = pickDay(empty, at('15T00:00'), lateEvening);
  expect(today).toEqual({ timer: { day: '2027-01-15', time: '' }, scheduledAt: null });
  expect(pickTime(today.timer, at('15T23:40'), lateEvening).scheduledAt).toBe(
    at('15T23:40').toISOString(),
  );
});
