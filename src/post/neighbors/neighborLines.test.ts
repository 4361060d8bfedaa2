/*
 * Checks the wording of a gap and when it counts as tight, also for posts in reverse order.
 */
import { gapBetween } from './neighborLines';

const at = (time: string) => new Date(`2026-03-04T${time}`);

// 18:30:10 is 29 minutes 50 seconds away: the text rounds to 30, but the limit is compared
// unrounded.
test.each([
  ['18:40:00', '20 мин', true],
  ['18:30:00', '30 мин', false],
  ['18:30:10', '30 мин', true],
  ['17:30:00', '1 ч 30 мин', false],
  ['17:00:00', '2 ч', false],
  ['19:00:00', '0 мин', false],
  ['19:10:00', '10 мин', false],
])('a post at %s stands %s before one at 19:00', (time, text, isTight) => {
  expect(gapBetween(at(time), at('19:00:00'))).toEqual({ text, isTight });
});
