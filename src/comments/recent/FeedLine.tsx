/*
 * Renders one line about a list of comments: the community, the period and the count on the left,
 * and on the right either the age of the data or a note that it is being updated. The age turns to
 * the error tone once the data is 15 minutes old.
 */
import { StyleSheet, View } from 'react-native';
import { formatDate } from '@/ui/format/formatDate';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';

const OLD_MS = 15 * 60_000;

/**
 * 1 and 7 days have their own wording. Other values are put in as a number, so 14 gives "за 14
 * дн.".
 */
export function periodText(days: number): string {
  if (days === 1) return 'сегодня';
  return days === 7 ? 'за неделю' : `за ${days} дн.`;
}

type Props = {
  community: string;
  days: number;
  count: string | false;
  /** When the service told what is shown. */
  loadedAt: number | undefined;
  isLoading: boolean;
};

/** Whose comments are shown, from how many days, and how fresh they are. */
export function FeedLine({ community, days, count, loadedAt, isLoading }: Props) {
  const now = useNow();
  // Without a load time nothing counts as old, and the right side stays empty. The time is
  // compared with now as it comes, so both must be by the same clock.
  const isOld = loadedAt !== undefined && now.getTime() - loadedAt >= OLD_MS;
  return (
    <View style={styles.line}>
      <AppText variant="note" tone="sub" style={styles.text}>
        {[community, periodText(days), count].filter(Boolean).join(' · ')}
      </AppText>
      {loadedAt !== undefined && (
        <AppText variant="note" tone={isLoading ? 'sub' : isOld ? 'err' : 'ok'}>
          {isLoading ? 'Обновляем…' : formatDate(new Date(loadedAt), 'ago', now)}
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
