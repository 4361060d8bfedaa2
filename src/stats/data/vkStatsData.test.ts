import { buildStatsData, parseDay, type VkStatsDay } from './vkStatsData';

const day = (fields: object) => parseDay({ period_from: '2027-03-05', ...fields }) as VkStatsDay;

test('a day is read with what it lacks', () => {
  expect(parseDay({ reach: { reach: 5 } })).toBeUndefined();
  expect(day({ reach: null, visitors: { count: 42 } })).toMatchObject({
    date: '2027-03-05',
    reach: 0,
    visitors: 42,
    likes: 0,
    cities: [],
  });
});

test('the audience of all days is one', () => {
  const age = (value: string, count = 1) => ({ value, count });
  const city = (name: string, count: number, value = 0) => ({ name, value, count });
  const { demographics, totals } = buildStatsData([
    day({
      reach: {
        reach: 7,
        age: [age('45-100'), age('18-21')],
        cities: [city('Минск', 2), city('', 3, 2)],
      },
    }),
    day({
      reach: {
        reach: 5,
        age: [age('21-24'), age('18-21', 4)],
        cities: [city('Минск', 2)],
        sex: [age('f', 6)],
      },
    }),
  ]);
  expect(totals.reach).toBe(12);
  expect(demographics).toEqual({
    sex: [{ value: 'f', count: 6 }],
    age: [age('18-21', 5), age('21-24'), age('45-100')],
    cities: [
      { name: 'Минск', count: 4 },
      { name: '2', count: 3 },
    ],
    countries: [],
  });
});
