/*
 * Renders the status line of a comment list: community, period and count joined by dots, then the
 * age of the data in a tone that tells whether it is still fresh. The load time is first converted
 * from the phone's clock, and both the tone and the age text use the converted value.
 */
import { StyleSheet, View } from 'react-native';
import { toServiceTime } from '@/records/serviceClock';
import { formatDate } from '@/ui/format/formatDate';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';

/**
 * Equals 900,000 ms, the age at which the tone changes from ok to err.
 */
const STALE_MS = 15 * 60_000;

export function formatPeriod(days: number): string {
  if (days === 1) return 'сегодня';
  return days === 7 ? 'за неделю' : `за ${days} дн.`;
}

type Props = {
  community: string;
  days: number;
  /**
   * False drops the count from the line, as the parts are filtered before they are joined.
   */
  count: string | false;
  /** When the list was last fetched, in milliseconds by the phone's clock. */
  loadedAt: number | undefined;
  isLoading: boolean;
};

/** Tells which community's comments are shown, for which period, and how old they are. */
export function FeedStatus({ community, days, count, loadedAt, isLoading }: Props) {
  const now = useNow();
  const fetched = new Date(toServiceTime(loadedAt ?? Number.NaN));
  // Loading takes precedence over this: during a refetch the tone is neutral even for stale data.
  const isStale = now.getTime() - fetched.getTime() >= STALE_MS;
  return (
    <View style={styles.line}>
      <AppText variant="note" tone="sub" style={styles.text}>
        {[community, formatPeriod(days), count].filter(Boolean).join(' · ')}
      </AppText>
      {loadedAt !== undefined && (
        <AppText variant="note" tone={isLoading ? 'sub' : isStale ? 'err' : 'ok'}>
          {isLoading ? 'Обновляем…' : formatDate(fetched, 'ageInMinutes', now)}
        </AppText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    paddingHorizontal: Spacing.lg,
    paddingBottom: Spacing.sm,
  },
  text: { flex: 1 },
});
