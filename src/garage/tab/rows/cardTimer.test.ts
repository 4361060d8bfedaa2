import { pickDay, pickTime, toCardTimer } from './cardTimer';

const at = (text: string) => new Date(`2027-01-${text}`);
const empty = { day: '', time: '' };

const tomorrow = (time: string) => ({ day: '2027-01-16', time });
const afternoon = at('15T14:20');

test.each([
  ['a day alone: the next full hour', pickDay(empty, at('15T00:00'), afternoon), '15T15:00'],
  ['a time alone: today', pickTime(empty, at('01T18:30'), afternoon), '15T18:30'],
  ['both', pickDay({ day: '', time: '09:00' }, at('16T00:00'), afternoon), '16T09:00'],
])('%s', (_, picked, moment) => {
  expect(picked).toMatchObject({ scheduledAt: at(moment).toISOString() });
  expect(toCardTimer(at(moment).toISOString())).toEqual(picked.timer);
});

const past = /уже прошло/;

test.each([
  ['a time in the past', pickTime(empty, at('15T09:00'), afternoon), past, '16T09:00'],
  ['the last hour', pickDay(empty, at('15T00:00'), at('15T23:20')), past, '15T23:40'],
  [
    'a day whose time is near',
    pickDay(tomorrow('14:25'), at('15T00:00'), afternoon),
    /и время/,
    '15T14:25',
  ],
  ['a near full hour', pickDay(empty, at('15T00:00'), at('15T14:59')), /и время/, '15T15:00'],
  ['a near time without a day', pickTime(empty, at('15T14:25'), afternoon), /и день/, '15T14:25'],
])('%s is saved only with the next pick', (_, { timer, ...picked }, problem, next) => {
  expect(picked).toEqual({ problem: expect.stringMatching(problem) });
  const complete = timer.day ? pickTime : pickDay;
  const scheduledAt = at(next).toISOString();
  expect(complete(timer, at(next), afternoon)).toMatchObject({ scheduledAt });
});
