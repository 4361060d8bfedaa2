import { buildPieArcs, withColors } from './pie';

const arcs = (...values: number[]) =>
  buildPieArcs(withColors(values.map((value) => ({ label: String(value), value }))), 104);

test.each([
  [
    'quarters clockwise from the top',
    [1, 3],
    [
      'M52,52L52.000,2.000A50,50 0 0 1 102.000,52.000Z',
      'M52,52L102.000,52.000A50,50 0 1 1 52.000,2.000Z',
    ],
  ],
  ['the whole as a disc that is not empty', [5], ['M52,52L52.000,2.000A50,50 0 1 1 51.991,2.000Z']],
  ['nothing', [0, 0], []],
])('%s', (_name, values, paths) => {
  expect(arcs(...values).map(({ path }) => path)).toEqual(paths);
});

test('a slice without a value takes no room, and the others keep their colours', () => {
  expect(arcs(1, 0, 1).map(({ color }) => color)).toEqual(['#6B9BD2', '#F4C542']);
});
