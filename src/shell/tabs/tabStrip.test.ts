import {
  commitTab,
  createTabStrip,
  findSwipeTarget,
  startSwitch,
  stepBack,
  type TabStrip,
} from './tabStrip';

type Step = (strip: TabStrip) => TabStrip;
const press =
  (to: number): Step =>
  (strip) =>
    startSwitch(strip, to);
const swipe =
  (from: number, to: number): Step =>
  (strip) =>
    startSwitch(strip, to, from);
const rest =
  (at: number): Step =>
  (strip) =>
    commitTab(strip, at);
const back: Step = stepBack;

test.each<[string, Step[], TabStrip]>([
  ['a press that ran to its end', [press(2), rest(2)], { logical: 2, committed: 2, history: [0] }],
  ['a press on its way', [press(2)], { logical: 2, committed: 0, history: [0] }],
  [
    'a second press before the first came to rest',
    [press(2), press(4), rest(2), rest(4)],
    { logical: 4, committed: 4, history: [0, 2] },
  ],
  [
    'back during an animation whose end is told later',
    [press(2), back, rest(2)],
    { logical: 0, committed: 0, history: [] },
  ],
  [
    'a swipe dragged back before it came to rest',
    [swipe(0, 1), swipe(1, 0), rest(0)],
    { logical: 0, committed: 0, history: [0, 1] },
  ],
  [
    'a swipe that a press has overtaken',
    [press(3), swipe(0, 1), rest(3)],
    { logical: 3, committed: 3, history: [0] },
  ],
  ['back with no history', [back], { logical: 0, committed: 0, history: [] }],
])('%s', (_, steps, expected) => {
  expect(steps.reduce((strip, step) => step(strip), createTabStrip(0))).toEqual(expected);
});

test('remembers the last 20 tabs left', () => {
  let strip = createTabStrip(0);
  for (let index = 1; index <= 25; index++)
    strip = commitTab(startSwitch(strip, index % 5), index % 5);
  const walked: number[] = [];
  while (strip.history.length > 0) {
    strip = stepBack(strip);
    walked.push(strip.committed);
  }
  expect(walked).toHaveLength(20);
  expect(walked.slice(0, 5)).toEqual([4, 3, 2, 1, 0]);
});

test.each([
  ['exactly 0.3 of the width, slowly', 1, -120, 0, 1],
  ['a little more', 1, -121, 0, 2],
  ['to the right', 1, 121, 0, 0],
  ['a short flick', 1, -10, -501, 2],
  ['a flick to the right on the first tab', 0, 0, 900, 0],
  ['a flick to the left on the last tab', 4, 0, -900, 4],
])('a swipe let go: %s', (_, index, displacement, velocity, target) => {
  expect(findSwipeTarget({ index, displacement, velocity, width: 400, tabCount: 5 })).toBe(target);
});
