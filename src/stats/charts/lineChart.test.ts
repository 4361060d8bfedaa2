/*
 * Checks the chart's geometry as plain numbers and strings, without rendering anything.
 */
import { buildPath, findNearestIndex, layOutChart } from './lineChart';

/**
 * Steps of 60 keep the control points whole, as they lie a sixth of the neighbours' distance away:
 * 60 / 6 = 10, 120 / 6 = 20.
 */
const points = (...heights: number[]) => heights.map((y, index) => ({ x: index * 60, y }));

test.each([
  ['one point', points(5), ''],
  ['two points', points(5, 10), 'M0,5L60,10'],
  ['a curve', points(0, 60, 60), 'M0,0C10,10 40,50 60,60C80,70 110,60 120,60'],
])('the path of %s', (_name, row, path) => {
  expect(buildPath(row)).toBe(path);
});

test('beside a peak the curve stays inside the plot', () => {
  const peak = points(172, 172, 20, 172, 172);
  const path = buildPath(peak, { top: 20, bottom: 172 });
  // The number after a comma is a y, so control points are checked too.
  const heights = [...path.matchAll(/,([\d.-]+)/g)].map(([, y]) => Number(y));
  expect([Math.min(...heights), Math.max(...heights)]).toEqual([20, 172]);
});

/**
 * The plot runs from 50 to 292 at normal letter size. With 30 days, day 28 is about 8 points from
 * the last, less than the required 30.
 */
const layOut = (days: number, fontScale = 1, width = 304) =>
  layOutChart(days, [], { width, height: 200, fontScale });

test.each([
  [1, 1, [0]],
  [7, 1, [0, 1, 2, 3, 4, 5, 6]],
  // The date before the last one would touch it.
  [30, 1, [0, 4, 8, 12, 16, 20, 24, 29]],
  [90, 1, [0, 12, 24, 36, 48, 60, 72, 89]],
  [30, 1.6, [0, 8, 16, 29]],
])('of %i days, letters x%d, these have a date', (days, fontScale, dates) => {
  expect(layOut(days, fontScale).dates).toEqual(dates);
});

// All zeros still give a scale up to 1, and half of 7 is rounded up to 4.
test.each([
  [
    [0, 0],
    [1, 1, 0],
  ],
  [[1], [1, 1, 0]],
  [
    [7, 3],
    [7, 4, 0],
  ],
])('the scale of %j', (data, marks) => {
  const series = [{ key: 'a', label: '', color: '', data }];
  const { marks: drawn } = layOutChart(data.length, series, { width: 304, height: 200 });
  expect(drawn.map(({ value }) => value)).toEqual(marks);
});

test('a press between two days means the earlier one', () => {
  expect([15, 16, 500].map((x) => findNearestIndex([10, 20, 30], x))).toEqual([0, 1, 2]);
});
