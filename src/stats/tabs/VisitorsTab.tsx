/*
 * Shows a community's views and visitors per day, and its audience by sex, age, country and city.
 * The tab asks for a community if there is none, then leaves loading and errors to the page
 * wrapper. `Figures` draws the daily chart with the totals and hands the demographic lists to
 * cards that work out shares and bars from the raw counts. Cards without data are left out: the
 * one for sex and age needs a sex count above zero, the others at least one group.
 */
import { StyleSheet, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { groupDigits } from '@/ui/format/formatNumber';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { EmptyState } from '@/ui/list/EmptyState';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { LineAreaChart } from '../charts/LineAreaChart';
import { type ChartSeries, formatChartDate } from '../charts/lineChart';
import { PieChart } from '../charts/PieChart';
import { getPaletteColor, withColors } from '../charts/pie';
import { useVkStats } from '../data/useVkStats';
import type { VkStatsData, VkStatsDay } from '../data/vkStatsData';
import { exactPct, getVkStatsText, pctStr } from './getVkStatsText';
import { MetricRow } from './MetricRow';
import { StatsCard } from './StatsCard';
import { StatsPage } from './StatsPage';

const BLUE = '#6B9BD2';
const PINK = '#E8A0BF';
/**
 * In the sex chart, the color of each value other than "m".
 */
const PALE = '#B8D4F0';

type Props = { groupId: string | null; periodDays: number };

/** How often the community's page was opened, and who its audience is. */
export function VisitorsTab({ groupId, periodDays }: Props) {
  // Runs even without a community, because React needs the same hooks on each render.
  const stats = useVkStats(groupId, periodDays);
  if (!groupId) {
    return (
      <EmptyState
        title="Выберите группу"
        subtitle="Для просмотра посещаемости выберите сообщество."
      />
    );
  }
  return (
    <StatsPage
      query={stats}
      emptyText={(data) => getVkStatsText(data, 'Статистика посещаемости пока недоступна.')}
    >
      {/* The key resets the day selected in the chart when the period or the community changes. */}
      {(data) => <Figures key={`${groupId} ${periodDays}`} data={data} />}
    </StatsPage>
  );
}

/**
 * Limit for countries and cities. Ages get none, so each age group is drawn.
 */
const MOST_PLACES = 6;

/**
 * `days` has at least one entry here, since `getVkStatsText` gives an empty state otherwise. The
 * demographic lists may still be empty.
 */
function Figures({ data: { days, totals, demographics } }: { data: VkStatsData }) {
  const { sex, age, countries, cities } = demographics;
  const ages = age.map(({ value, count }) => ({ name: value, count }));
  return (
    <>
      <StatsCard title="Уникальные посетители и просмотры">
        <LineAreaChart
          labels={days.map(({ date }) => formatChartDate(date))}
          series={visitorSeries(days)}
        />
      </StatsCard>
      <AppGroup>
        <MetricRow label="Просмотры" value={totals.views} color={BLUE} />
        <MetricRow label="Уникальные посетители" value={totals.visitors} color={PINK} />
      </AppGroup>
      {sumCounts(sex) > 0 && <SexAndAge sex={sex} age={age} />}
      <Audience title="Страны" groups={countries} most={MOST_PLACES} />
      <Audience title="Города" groups={cities} most={MOST_PLACES} />
      <Audience title="Возраст" groups={ages} />
    </>
  );
}

/**
 * Gives 0 for an empty list. As the whole of a share, that 0 makes `pctStr` and `exactPct` return
 * "0%" instead of dividing by it.
 */
const sumCounts = (groups: readonly { count: number }[]) =>
  groups.reduce((sum, { count }) => sum + count, 0);

const visitorSeries = (days: VkStatsDay[]): ChartSeries[] => [
  { key: 'views', label: 'Просмотры', color: BLUE, data: days.map(({ views }) => views) },
  {
    key: 'visitors',
    label: 'Посетители',
    color: PINK,
    data: days.map(({ visitors }) => visitors),
  },
];

/**
 * A value without an entry here is shown as it came.
 */
const SEXES: Record<string, string> = { m: 'Мужчины', f: 'Женщины' };

/**
 * Drawn only with a sex total above zero. Ages may be empty, and then no rows follow the chart.
 */
function SexAndAge({ sex, age }: Pick<VkStatsData['demographics'], 'sex' | 'age'>) {
  const slices = sex.map(({ value, count }) => ({
    label: SEXES[value] ?? value,
    value: count,
    color: value === 'm' ? BLUE : PALE,
  }));
  // Each list is measured against its own total. Sex shares are whole percent and may miss 100 in
  // sum: counts of 1 and 7 give 12.5 and 87.5, drawn as 13% and 88%. Ages keep one decimal.
  const [sexTotal, ageTotal] = [sumCounts(sex), sumCounts(age)];
  return (
    <StatsCard title="Пол и возраст">
      <PieChart slices={slices} size={180} />
      <View style={styles.sexes}>
        {slices.map(({ label, value, color }) => (
          <View key={label} accessible style={styles.sex}>
            <AppText variant="title">{pctStr(value, sexTotal)}</AppText>
            <View style={styles.named}>
              <View style={[styles.dot, { backgroundColor: color }]} />
              <AppText variant="note" tone="sub">
                {label}
              </AppText>
            </View>
          </View>
        ))}
      </View>
      {age.map(({ value, count }) => (
        <View key={value} accessible style={styles.age}>
          <AppText>{value}</AppText>
          <AppText tone="sub" style={styles.figure}>
            {exactPct(count, ageTotal)}
          </AppText>
        </View>
      ))}
    </StatsCard>
  );
}

type AudienceProps = {
  title: string;
  groups: readonly { name: string; count: number }[];
  most?: number;
};

/** The largest groups, with their shares of all groups. */
function Audience({ title, groups, most = groups.length }: AudienceProps) {
  // Also keeps an empty list from `Math.max` below, which would give -Infinity.
  if (groups.length === 0) return null;
  // Summed before the cut, so that the shares refer to all groups. With counts of 50, 20, 10, 5,
  // 5, 5, 5 and a limit of 6, the total is 100, the first share is "50.0%" and the shown ones add
  // up to 95%.
  const total = sumCounts(groups);
  // If all counts are 0 this becomes 1, and the rows then draw bars of the minimum width.
  const largest = Math.max(...groups.map(({ count }) => count)) || 1;
  // Takes the first groups as they come. Nothing is sorted here, so the order of the input decides
  // which ones are shown.
  const shown = groups.slice(0, most);
  return (
    <StatsCard title={title}>
      <PieChart
        slices={withColors(shown.map(({ name, count }) => ({ label: name, value: count })))}
        size={180}
      />
      <View>
        {shown.map(({ name, count }, index) => (
          <DemoBarRow
            key={name}
            label={name}
            value={count}
            pct={exactPct(count, total)}
            color={getPaletteColor(index)}
            maxValue={largest}
          />
        ))}
      </View>
    </StatsCard>
  );
}

type DemoBarRowProps = {
  label: string;
  value: number;
  pct: string;
  color: string;
  /** The largest value of all rows; its bar has the full width. */
  maxValue: number;
};

/**
 * Estimated width per character of the count, before font scaling: 9 characters give 67.5, while 4
 * give 30 and fall under the minimum of 36.
 */
const DIGIT = 7.5;

/** One audience group with its count, bar and share. */
function DemoBarRow({ label, value, pct, color, maxValue }: DemoBarRowProps) {
  const { colors } = useAppTheme();
  const fontScale = useFontScale();
  // Percent of the track, at least 2, so that 1 of 400, which is 0.25, can still be seen.
  const width = maxValue > 0 ? Math.max(2, (value / maxValue) * 100) : 0;
  // The same in every row, so that the bars are aligned.
  const countWidth = Math.max(36, groupDigits(maxValue).length * DIGIT) * fontScale;
  // The label's fixed width doesn't follow the font scale, so with large fonts it gets a whole
  // line and the other parts wrap below it.
  const isLarge = fontScale > 1.2;
  return (
    <View accessible style={[styles.row, isLarge && styles.wrapped]}>
      <AppText variant="note" numberOfLines={1} style={isLarge ? styles.whole : styles.label}>
        {label}
      </AppText>
      <AppText variant="note" tone="sub" style={[styles.figure, { width: countWidth }]}>
        {groupDigits(value)}
      </AppText>
      <View style={[styles.track, { backgroundColor: colors.g2 }]}>
        <View style={[styles.bar, { backgroundColor: color, width: `${width}%` }]} />
      </View>
      <AppText variant="note" tone="sub" style={[styles.figure, { width: 44 * fontScale }]}>
        {pct}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  sexes: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-evenly' },
  sex: { alignItems: 'center' },
  named: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  age: { flexDirection: 'row', justifyContent: 'space-between' },
  figure: { textAlign: 'right', fontVariant: ['tabular-nums'] },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, minHeight: 32 },
  wrapped: { flexWrap: 'wrap', rowGap: 2, paddingVertical: Spacing.xs },
  label: { width: 100 },
  whole: { width: '100%' },
  track: { flex: 1, height: 14, borderRadius: 7, overflow: 'hidden' },
  bar: { height: 14, borderRadius: 7 },
});
