/*
 * Shows VK's reach figures of one community over a number of days, and the members it won and
 * lost. Without a community it asks to choose one; otherwise the page wrapper handles loading, and
 * a reply without days leads to an empty state with a way to the community's key. The charts draw
 * the values per day, while the rows under them show the totals. Lines and dots take their colors
 * from the same constants, which ties each row to its line.
 */
import { useShowSettings } from '@/navigation/useShowSettings';
import { AppGroup } from '@/ui/kit/AppGroup';
import { EmptyState } from '@/ui/list/EmptyState';
import { LineAreaChart } from '../charts/LineAreaChart';
import { type ChartSeries, formatChartDate } from '../charts/lineChart';
import { useVkStats } from '../data/useVkStats';
import type { VkStatsData, VkStatsDay } from '../data/vkStatsData';
import { getVkStatsText, pctStr } from './getVkStatsText';
import { MetricRow } from './MetricRow';
import { StatsCard } from './StatsCard';
import { StatsPage } from './StatsPage';

/**
 * This and the next color also serve the members chart and its two rows.
 */
const BLUE = '#6B9BD2';
const PINK = '#E8A0BF';

/** Of the lines in the chart, and of the dots beside their figures. */
const REACH_COLORS = {
  reach: BLUE,
  mobile_reach: PINK,
  reach_sub: '#4A7FB5',
  mobile_views: '#C87FA0',
  likes: '#A3C4E9',
  other: '#F0C0D4',
};

type Props = { groupId: string | null; periodDays: number };

/** How many people saw the community, and who came and went. */
export function ReachTab({ groupId, periodDays }: Props) {
  // Called before the check for a missing community, since hooks must run in the same order on
  // each render.
  const stats = useVkStats(groupId, periodDays);
  const showSettings = useShowSettings();
  if (!groupId) {
    return (
      <EmptyState title="Выберите группу" subtitle="Для просмотра охвата выберите сообщество." />
    );
  }
  return (
    <StatsPage
      query={stats}
      emptyText={(data) =>
        getVkStatsText(
          data,
          'Статистика охвата пока недоступна. Убедитесь, что токен сообщества имеет доступ к статистике.',
          {
            title: 'Перейти к ключу сообщества',
            // The early return above rules out null, so `group_id` is a real id here.
            onPress: () =>
              showSettings('settings', { focus: 'community_token', group_id: groupId }),
          },
        )
      }
    >
      {/* The key resets the day selected in the charts when the period or the community changes. */}
      {(data) => <Figures key={`${groupId} ${periodDays}`} data={data} />}
    </StatsPage>
  );
}

/**
 * Gets at least one day, because `getVkStatsText` gives an empty state for an empty list.
 */
function Figures({ data: { days, totals } }: { data: VkStatsData }) {
  const labels = days.map(({ date }) => formatChartDate(date));
  // Comments and reposts share one row and one line; `reachSeries` adds up the same two for each
  // day.
  const others = totals.comments + totals.reposts;
  const { reach, mobile_reach, reach_subscribers, mobile_views, likes, views } = totals;
  const whole = reach + mobile_reach + reach_subscribers + likes + views;
  // The labels double as React keys, so they must differ. Each color must be the one that
  // `reachSeries` uses for the same figure.
  const rows = [
    { label: 'Полный охват', value: reach, color: REACH_COLORS.reach },
    { label: 'Охват с мобильных', value: mobile_reach, color: REACH_COLORS.mobile_reach },
    { label: 'Охват подписчиков', value: reach_subscribers, color: REACH_COLORS.reach_sub },
    { label: 'Просмотры с мобильных', value: mobile_views, color: REACH_COLORS.mobile_views },
    { label: 'Лайки', value: likes, color: REACH_COLORS.likes },
    { label: 'Другие', value: others, color: REACH_COLORS.other },
  ];
  // One day with a change is enough: 0 joined and 2 left gives 2. If each day gives 0, the members
  // chart and its rows are left out.
  const hasMembers = days.some(({ subscribed, unsubscribed }) => subscribed + unsubscribed > 0);
  return (
    <>
      <StatsCard title="Охват аудитории">
        <LineAreaChart labels={labels} series={reachSeries(days)} />
      </StatsCard>
      <AppGroup>
        {rows.map((row) => (
          <MetricRow key={row.label} {...row} pct={pctStr(row.value, whole)} />
        ))}
      </AppGroup>
      {hasMembers && (
        <>
          <StatsCard title="Участники">
            <LineAreaChart labels={labels} series={memberSeries(days)} />
          </StatsCard>
          <AppGroup>
            <MetricRow label="Новые участники" value={totals.subscribed} color={BLUE} />
            <MetricRow label="Вышедшие участники" value={totals.unsubscribed} color={PINK} />
          </AppGroup>
        </>
      )}
    </>
  );
}

/**
 * Each series has one value per day in the order of `days`, just as the labels are built, so index
 * 3 is the same day in all of them. Filtering or sorting the days here would shift the lines
 * against their dates.
 */
const reachSeries = (days: VkStatsDay[]): ChartSeries[] => [
  {
    key: 'reach',
    label: 'Полный охват',
    color: REACH_COLORS.reach,
    data: days.map(({ reach }) => reach),
  },
  {
    key: 'mobile_reach',
    label: 'Охват с мобильных',
    color: REACH_COLORS.mobile_reach,
    data: days.map(({ mobile_reach }) => mobile_reach),
  },
  {
    key: 'reach_sub',
    label: 'Охват подписчиков',
    color: REACH_COLORS.reach_sub,
    data: days.map(({ reach_subscribers }) => reach_subscribers),
  },
  {
    key: 'mobile_views',
    label: 'Просмотры с моб.',
    color: REACH_COLORS.mobile_views,
    data: days.map(({ mobile_views }) => mobile_views),
  },
  { key: 'likes', label: 'Лайки', color: REACH_COLORS.likes, data: days.map(({ likes }) => likes) },
  {
    key: 'other',
    label: 'Другие',
    color: REACH_COLORS.other,
    data: days.map(({ comments, reposts }) => comments + reposts),
  },
];

/**
 * Both lines are plain counts: members who left are drawn as a line of their own and aren't
 * subtracted from the new ones.
 */
const memberSeries = (days: VkStatsDay[]): ChartSeries[] => [
  {
    key: 'subscribed',
    label: 'Новые',
    color: BLUE,
    data: days.map(({ subscribed }) => subscribed),
  },
  {
    key: 'unsubscribed',
    label: 'Вышедшие',
    color: PINK,
    data: days.map(({ unsubscribed }) => unsubscribed),
  },
];
