import { defaultFutureLocal, localToUTCISO, toDatePart, toTimePart } from './scheduleDates';

afterEach(() => jest.useRealTimers());

// Local times, so that the zone of the machine does not matter.
test.each([
  [new Date(2026, 2, 4, 0, 10), '2026-03-04', 8, 22],
  [new Date(2026, 2, 4, 21, 30), '2026-03-04', 22, 22],
  [new Date(2026, 2, 31, 22, 0), '2026-04-01', 8, 12],
  [new Date(2026, 11, 31, 23, 59), '2027-01-01', 8, 12],
])('at %s the proposal is on %s from %d to %d', (now, date, first, last) => {
  jest.useFakeTimers({ now });
  const random = jest.spyOn(Math, 'random');
  const hours = [0, 0.9999].map((draw) => {
    random.mockReturnValue(draw);
    const { dateStr, timeStr } = defaultFutureLocal();
    expect(dateStr).toBe(date);
    return timeStr;
  });
  random.mockRestore();
  const hour = (value: number) => `${String(value).padStart(2, '0')}:00`;
  expect(hours).toEqual([hour(first), hour(last)]);
});

test.each([
  ['2026-03-04', '09:05', new Date(2026, 2, 4, 9, 5)],
  ['2026-03-04', '10', new Date(2026, 2, 4, 10)],
  ['2026-01-32', '23:60', new Date(2026, 1, 2, 0, 0)],
])('%s %s is one moment', (date, time, moment) => {
  expect(localToUTCISO(date, time)).toBe(moment.toISOString());
});

test('parts of a moment lead back to it; what is no moment has none', () => {
  const moment = new Date(2026, 2, 5, 0, 30).toISOString();
  expect(localToUTCISO(toDatePart(moment), toTimePart(moment))).toBe(moment);
  for (const value of [null, undefined, '', 'завтра']) {
    expect([toDatePart(value), toTimePart(value)]).toEqual(['', '']);
  }
  expect(() => localToUTCISO('2026-03-04', 'утром')).toThrow();
});
