/*
 * Checks which picks of a day or a time are saved at once and which wait for the other half. The
 * clock is passed in, mostly as 14:20 on 15 January 2027, so the results don't depend on when the
 * tests run.
 */
import { pickDay, pickTime, toCardTimer } from './cardTimer';

/**
 * Without an offset the text is read as local time, so the cases hold in any time zone.
 */
const at = (text: string) => new Date(`2027-01-${text}`);
const toISO = (text: string) => at(text).toISOString();
const empty = toCardTimer(null);

const afternoon = at('15T14:20');

test.each([
  ['a day alone: the next full hour', pickDay(empty, at('15T00:00'), null, afternoon), '15T15:00'],
  ['a time alone: today', pickTime(empty, at('01T14:23'), null, afternoon), '15T14:23'],
  ['both', pickDay({ day: '', time: '09:00' }, at('16T00:00'), null, afternoon), '16T09:00'],
])('%s', (_, picked, moment) => {
  expect(picked).toMatchObject({ scheduledAt: toISO(moment) });
  // Reading the saved moment back must give the very timer the card shows, without the chosen
  // flags.
  expect(toCardTimer(toISO(moment))).toEqual(picked.timer);
});

const past = /уже прошло/;

test.each([
  ['a time in the past', null, pickTime, '15T09:00', '14:20', past, '16T09:00'],
  ['the last hour', null, pickDay, '15T00:00', '23:20', past, '15T23:40'],
  ['a day whose time is near', '16T14:21', pickDay, '15T00:00', '14:20', /и время/, '15T14:21'],
  ['a near full hour', null, pickDay, '15T00:00', '14:59', /и время/, '15T15:00'],
  ['a near time without a day', null, pickTime, '15T14:21', '14:20', /и день/, '15T14:21'],
  ['a near time of a later post', '15T20:00', pickTime, '15T14:21', '14:20', /и день/, '16T14:21'],
  ['a near time after a failure', '15T09:00', pickTime, '15T14:21', '14:20', /и день/, '15T14:21'],
])('%s is saved only with the next pick', (_, before, pick, first, time, problem, next) => {
  const [moment, now] = [before && toISO(before), at(`15T${time}`)];
  // The timer is split off so that the strict comparison below also proves that no `scheduledAt`
  // came back.
  const { timer, ...picked } = pick(toCardTimer(moment), at(first), moment, now);
  expect(picked).toEqual({ problem: expect.stringMatching(problem) });
  const complete = pick === pickDay ? pickTime : pickDay;
  const scheduledAt = toISO(next);
  // The second pick supplies the missing half from `next`. For a near full hour, 14:59 makes the
  // day alone mean 15:00, one minute away; choosing that time too saves it.
  expect(complete(timer, at(next), moment, now)).toMatchObject({ scheduledAt });
});

test.each(['15T14:22', '15T14:30:40'])('a post due at %s anyway is put off at once', (due) => {
  // The due time 14:30:40 is 640 seconds away and the pick 600: within the extra minute that
  // `completePick` allows, so it counts as putting the post off.
  const picked = pickTime(toCardTimer(toISO(due)), at('15T14:30'), toISO(due), afternoon);
  expect(picked).toMatchObject({ scheduledAt: toISO('15T14:30') });
});
