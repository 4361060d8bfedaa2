/*
 * Draws one post as a pressable row: a colored strip at the edge, the time if there is one, and a
 * line of text. Color and time are chosen together in one function, so that they describe the same
 * state of the post. Both kinds of entry end up in the same layout, and the caller decides what a
 * press does.
 */
import { StyleSheet, View } from 'react-native';
import { formatDate } from '@/ui/format/formatDate';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useToday } from '@/ui/useNow';
import { CALENDAR_COLORS, type CalendarEntry } from './CalendarEntry';
import { truncate } from './calendarTexts';

/**
 * The missing time is checked before the status, so a failed post without `scheduled_at` gets the
 * pending color and no time, not the color of a failure.
 */
function getColorAndMoment(entry: CalendarEntry, failedColor: string) {
  if (entry.kind === 'vk') {
    const { date, source } = entry.post;
    return { color: CALENDAR_COLORS[source === 'suggested' ? 'suggested' : 'timer'], moment: date };
  }
  const { status, scheduled_at, updated_at } = entry.item;
  if (!scheduled_at) return { color: CALENDAR_COLORS.pending, moment: null };
  // A failed post shows when it was last updated, not when it was due. Planned for 10:00 and
  // updated at 10:02, it reads 10:02 in the error color.
  return status === 'failed'
    ? { color: failedColor, moment: updated_at }
    : { color: CALENDAR_COLORS.timer, moment: scheduled_at };
}

type Props = { entry: CalendarEntry; onPress: () => void };

/** One post of a day, in one line. */
export function EntryRow({ entry, onPress }: Props) {
  const { colors } = useAppTheme();
  const today = useToday();
  const { color, moment } = getColorAndMoment(entry, colors.err);
  // When this comes out empty, the whole time element is left out below, and the row's gap goes
  // with it.
  const time = formatDate(moment, 'd MON · HH:mm', today);
  // Shortens the text by its content; `numberOfLines` then cuts it again to the width of the row.
  const text = truncate(entry.kind === 'vk' ? entry.post.text : entry.item.post_text);
  return (
    <AppPress onPress={onPress} style={[styles.row, { backgroundColor: colors.g1 }]}>
      <View style={[styles.strip, { backgroundColor: color }]} />
      {time !== '' && (
        <AppText variant="note" tone="sub" style={styles.time}>
          {time}
        </AppText>
      )}
      <AppText numberOfLines={1} style={styles.text}>
        {text}
      </AppText>
    </AppPress>
  );
}

/**
 * The strip is positioned absolutely and takes up no room, so the 3 added to `paddingLeft` makes
 * up for its width. `overflow: 'hidden'` clips it to the rounded corners.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 44,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.xs + 2,
    paddingLeft: Spacing.md + 3,
    paddingRight: Spacing.md,
    borderRadius: Radius.md,
    overflow: 'hidden',
  },
  strip: { position: 'absolute', left: 0, top: 0, bottom: 0, width: 3 },
  time: { fontVariant: ['tabular-nums'] },
  text: { flex: 1 },
});
