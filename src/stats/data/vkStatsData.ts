import { z } from 'zod';
import { lazyObject } from '@/records/lazyObject';
import { type RecordReader, toNumber } from '@/records/recordReader';

const figure = () => z.preprocess(toNumber, z.number()).catch(0);

/** An object whose fields, and which itself, may be missing in the reply. */
const group = <F extends z.core.$ZodShape>(fields: F) => z.preprocess(Object, z.object(fields));

/** Some values are texts, such as "18-21", and others numbers. */
const name = () => z.union([z.string(), z.number()]).transform(String).catch('');

const shares = () => z.array(z.object({ value: name(), count: figure() })).catch([]);

const places = () => z.array(z.object({ name: name(), value: name(), count: figure() })).catch([]);

const DaySchema = lazyObject(() => ({
  period_from: z.string().min(1),
  reach: group({
    reach: figure(),
    reach_subscribers: figure(),
    mobile_reach: figure(),
    sex: shares(),
    age: shares(),
    cities: places(),
    countries: places(),
  }),
  visitors: group({ visitors: figure(), count: figure(), views: figure(), mobile_views: figure() }),
  activity: group({
    likes: figure(),
    comments: figure(),
    reposts: figure(),
    subscribed: figure(),
    unsubscribed: figure(),
  }),
}));

export type VkStatsDay = NonNullable<ReturnType<typeof parseDay>>;

/** Reads one day of the reply; undefined without a date, such as "2027-03-05". */
export const parseDay = ((arrived: unknown) => {
  const day = DaySchema.safeParse(arrived).data;
  if (!day) return undefined;
  const { count, ...visits } = day.visitors;
  return {
    date: day.period_from,
    ...day.reach,
    ...visits,
    visitors: visits.visitors || count,
    ...day.activity,
  };
}) satisfies RecordReader<object>;

const noTotals = {
  reach: 0,
  reach_subscribers: 0,
  mobile_reach: 0,
  visitors: 0,
  views: 0,
  mobile_views: 0,
  likes: 0,
  comments: 0,
  reposts: 0,
  subscribed: 0,
  unsubscribed: 0,
};

type VkStatsTotals = typeof noTotals;

export type VkStatsData = {
  /** Oldest first. */
  days: VkStatsDay[];
  totals: VkStatsTotals;
  /** The audience reached, summed over all days. */
  demographics: ReturnType<typeof mergeDemographics>;
  /** VK currently refuses the statistics of this community. */
  unavailable?: true;
};

export function buildStatsData(days: VkStatsDay[]): VkStatsData {
  const totals = { ...noTotals };
  for (const day of days) {
    for (const name of Object.keys(totals) as (keyof VkStatsTotals)[]) totals[name] += day[name];
  }
  return { days, totals, demographics: mergeDemographics(days) };
}

function mergeDemographics(days: VkStatsDay[]) {
  const sum = <T extends { count: number }>(entries: T[], getKey: (entry: T) => string) => {
    const counts = new Map<string, number>();
    for (const entry of entries) {
      counts.set(getKey(entry), (counts.get(getKey(entry)) ?? 0) + entry.count);
    }
    return [...counts];
  };
  const sumShares = (kind: 'sex' | 'age') =>
    sum(
      days.flatMap((day) => day[kind]),
      ({ value }) => value,
    ).map(([value, count]) => ({ value, count }));
  const sumPlaces = (kind: 'cities' | 'countries') =>
    sum(
      days.flatMap((day) => day[kind]),
      ({ name, value }) => name || value,
    )
      .map(([name, count]) => ({ name, count }))
      .sort((a, b) => b.count - a.count);
  const getFirstYear = (age: string) => Number.parseInt(age, 10) || 0;
  return {
    sex: sumShares('sex'),
    age: sumShares('age').sort((a, b) => getFirstYear(a.value) - getFirstYear(b.value)),
    cities: sumPlaces('cities'),
    countries: sumPlaces('countries'),
  };
}
