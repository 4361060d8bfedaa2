/*
 * Draws the hours at which published posts had the largest average reach, from one query of hourly
 * buckets. The page wrapper takes care of loading, errors and refreshing, and shows an empty state
 * unless some bucket has posts; only then is the content built. It puts a chart on top, then up to
 * three cards for the hours that arrive ready in `best_hours`, then a ranking worked out here from
 * the buckets. The cards and the ranking are thus separate results and needn't name the same
 * hours.
 */
import { StyleSheet, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { twoDigits } from '@/ui/format/formatNumber';
import { AppCard } from '@/ui/kit/AppCard';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { formatReach } from '@/vk/formatReach';
import { HourlyChart } from '../charts/HourlyChart';
import { type BestTime, type StatsPeriod, useBestTime } from '../data/publishedPosts';
import { StatsCard } from './StatsCard';
import { StatsPage } from './StatsPage';

type Props = { groupId: string | null; period: StatsPeriod };

/** At which hours posts reach most people. */
export function BestTimeTab({ groupId, period }: Props) {
  return (
    <StatsPage
      query={useBestTime(groupId, period)}
      emptyText={({ buckets }) =>
        buckets.some(({ post_count }) => post_count > 0)
          ? undefined
          : {
              title: 'Недостаточно данных',
              subtitle: 'Аналитика появится после публикации постов со статистикой охвата.',
            }
      }
    >
      {(data) => <Hours data={data} />}
    </StatsPage>
  );
}

/**
 * The remainder wraps the last hour of the day: 23 gives an end of (23 + 1) % 24 = 0, not 24.
 */
const formatHours = (hour: number) => `${twoDigits(hour)}:00–${twoDigits((hour + 1) % 24)}:00`;
/**
 * An average can be a fraction, so 1234.5 is passed on as 1235.
 */
const formatHourReach = (reach: number) => formatReach(Math.round(reach));

function Hours({ data: { buckets, best_hours } }: { data: BestTime }) {
  const { colors } = useAppTheme();
  const fontScale = useFontScale();
  // By place: first, second, third. If more than three best hours are ever shown, the further
  // cards fall back to the accent color.
  const places = [colors.ok, colors.accent, colors.warn];
  // Hours without posts are dropped first, so fewer than five rows may remain. The filter also
  // makes a new array, which keeps the sort from reordering the buckets that the chart draws.
  const top = buckets
    .filter(({ post_count }) => post_count > 0)
    .sort((a, b) => b.avg_reach - a.avg_reach)
    .slice(0, 5);
  return (
    <>
      <StatsCard title="Охват по часам">
        <HourlyChart buckets={buckets} bestHours={best_hours} />
      </StatsCard>
      {best_hours.length > 0 && (
        <View style={styles.cards}>
          {best_hours.slice(0, 3).map((hour, place) => {
            // An hour without a bucket gets no card. The others keep their colors, since `place`
            // counts positions in `best_hours`, not the cards drawn.
            const bucket = buckets.find((each) => each.hour === hour);
            return (
              bucket && (
                <StatCard
                  key={hour}
                  label={formatHours(hour)}
                  value={formatHourReach(bucket.avg_reach)}
                  color={places[place] ?? colors.accent}
                />
              )
            );
          })}
        </View>
      )}
      <SectionLabel>Топ-5 часов по охвату</SectionLabel>
      <AppGroup>
        {top.map(({ hour, avg_reach, post_count }, index) => (
          <View key={hour} accessible style={styles.row}>
            <AppText tone="sub" style={{ width: 10 * fontScale }}>
              {index + 1}
            </AppText>
            <AppText variant="row" style={styles.hours}>
              {formatHours(hour)}
            </AppText>
            <View style={styles.figures}>
              <AppText weight="semibold" tone="accent">
                {formatHourReach(avg_reach)}
              </AppText>
              <AppText variant="tiny" weight="regular" tone="sub">{`${post_count} п.`}</AppText>
            </View>
          </View>
        ))}
      </AppGroup>
    </>
  );
}

type StatCardProps = { label: string; value: string; color: string };

/**
 * The card is one stop for screen readers, so the figure and its hours are read together.
 */
function StatCard({ label, value, color }: StatCardProps) {
  return (
    <AppCard accessible style={[styles.card, { borderBottomColor: color }]}>
      <AppText variant="title">{value}</AppText>
      <AppText variant="tiny" weight="regular" tone="sub">
        {label}
      </AppText>
    </AppCard>
  );
}

const styles = StyleSheet.create({
  cards: { flexDirection: 'row', gap: Spacing.sm, marginHorizontal: Spacing.lg },
  card: {
    flex: 1,
    gap: 2,
    paddingLeft: Spacing.md,
    // On the smallest phones the hours need this room.
    paddingRight: Spacing.xs,
    paddingVertical: Spacing.md,
    borderBottomWidth: 3,
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 48,
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.sm,
  },
  hours: { flex: 1 },
  figures: { alignItems: 'flex-end' },
});
