/*
 * Shows where a post would stand between its neighbours in time: the post before, the gap, this
 * post, the gap, and the post after. The chosen date and time are debounced into one slot, which
 * is part of the query key and is turned into a UTC time for the request. The rows themselves are
 * drawn with the time as it is now, so the gaps follow a change at once, while the neighbours
 * catch up after the delay and the reply. Without a community, a date or a time, or after an
 * error, nothing is shown.
 */
import { useQuery } from '@tanstack/react-query';
import CalendarIcon from 'lucide-react-native/icons/calendar';
import Clock from 'lucide-react-native/icons/clock';
import MapPin from 'lucide-react-native/icons/map-pin';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import { getVisibleText } from '@/text/parseContentText';
import type { Tone } from '@/ui/colors/ink';
import { type LocalTime, localToUTCISO } from '@/ui/format/scheduleDates';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { Skeleton } from '@/ui/skeletons/Skeleton';
import { Spacing } from '@/ui/tokens';
import { useDebouncedValue } from '@/ui/useDebouncedValue';
import { useNow } from '@/ui/useNow';
import { gapBetween, type Neighbor, type Neighbors, neighborTime } from './neighborLines';

type Props = LocalTime & {
  api: {
    /** Names the garage in query keys. */
    scopeKey: string;
    /**
     * `datetime` is in UTC; the caller leaves out the ids it doesn't have.
     */
    neighbors(slot: {
      datetime: string;
      group_id?: string;
      exclude_id?: string;
    }): Promise<Neighbors>;
  };
  groupId: string | null;
  /** The id of the post itself, if it is stored already. */
  excludeId?: string;
};

const DEBOUNCE_MS = 300;

/** The posts of the same community right before and after the chosen time. */
export function NeighborsTimeline(props: Props) {
  const { api, dateStr, timeStr, groupId, excludeId } = props;
  // Date and time are joined so that they settle together and a change of both leads to one
  // request.
  const slot = useDebouncedValue(`${dateStr} ${timeStr}`, DEBOUNCE_MS);
  // The part of the key that must stay the same for an old result to be kept. `placeholderData`
  // compares it by position, so it has to come first in the key, and its parts must be plain
  // values that `===` can compare.
  const garage = ['garage-neighbors', api.scopeKey, groupId, excludeId ?? null];
  const { data, isPending, isError } = useQuery({
    queryKey: [...garage, slot],
    queryFn: () => {
      // Takes apart the string joined above. The request must use the slot from the key and not
      // the current props, or a result could be cached under another time.
      const [day = '', hour = ''] = slot.split(' ');
      const datetime = localToUTCISO(day, hour);
      return api.neighbors({ datetime, group_id: groupId ?? undefined, exclude_id: excludeId });
    },
    enabled: Boolean(groupId && dateStr && timeStr),
    retry: false,
    staleTime: 0,
    // While another time is being fetched, the last result stays, unless it is from another community.
    placeholderData: (last, query) =>
      garage.every((part, index) => part === query?.queryKey[index]) ? last : undefined,
  });

  // Has to come before the check of `isPending`: a query that is not enabled and has no data is
  // pending too, and the skeleton would never go away.
  if (!groupId || !dateStr || !timeStr || isError) return null;
  // True only while there is no result to show; with a kept one the rows stay in place during the
  // next request.
  if (isPending) {
    return (
      <View style={[styles.block, styles.loading]}>
        <Skeleton width="80%" />
        <Skeleton width="50%" />
      </View>
    );
  }
  // Without an offset the string is read as local time. While old neighbours are still shown, this
  // moment may lie before the "before" post; `gapBetween` then gives the size of the gap and
  // doesn't call it tight.
  const chosen = new Date(`${dateStr}T${timeStr}`);
  // With a neighbour on one side only, the other side gets its `none` text; with none at all the
  // whole block is left out.
  if (!data?.before && !data?.after) return null;
  return (
    <Animated.View entering={FadeIn.duration(250)} style={styles.block}>
      <Post post={data.before} slot={chosen} none="— нет постов до —" />
      <Gap from={data.before?.datetime} to={chosen} />
      <Line icon={MapPin} tone="accent" time={timeStr} text="[этот пост]" isStrong />
      <Gap from={chosen} to={data.after?.datetime} />
      <Post post={data.after} slot={chosen} none="— нет постов после —" />
    </Animated.View>
  );
}

function Post({ post, slot, none }: { post: Neighbor | null; slot: Date; none: string }) {
  const now = useNow();
  if (!post) {
    return (
      <AppText variant="note" tone="sub" style={styles.none}>
        {none}
      </AppText>
    );
  }
  // The slot decides whether the date is written: a post from the same day gets just "18:40", one
  // from another day gets the day and month as well.
  const time = post.datetime ? neighborTime(new Date(post.datetime), slot, now) : '';
  // Any status other than 'sent' gets the calendar.
  const icon = post.status === 'sent' ? Clock : CalendarIcon;
  return (
    <Line icon={icon} time={time} text={`«${getVisibleText(post.text ?? '').trim() || '—'}»`} />
  );
}

type LineProps = {
  icon: typeof Clock;
  time: string;
  text: string;
  tone?: Tone;
  isStrong?: boolean;
};

function Line({ icon, time, text, tone = 'sub', isStrong = false }: LineProps) {
  return (
    <View style={styles.line}>
      <View style={styles.icon}>
        <AppIcon icon={icon} size={14} tone={tone} />
      </View>
      <AppText variant="note" tone={tone} style={styles.time}>
        {time}
      </AppText>
      <AppText
        variant="note"
        tone={tone}
        weight={isStrong ? 'semibold' : undefined}
        numberOfLines={1}
        style={styles.text}
      >
        {text}
      </AppText>
    </View>
  );
}

type Moment = Date | string | null | undefined;

/**
 * Draws nothing next to a missing neighbour or one without a time. From 18:40 to 19:00 it shows "↕
 * 20 мин" in the accent tone, as that is under half an hour.
 */
function Gap({ from, to }: { from: Moment; to: Moment }) {
  if (!from || !to) return null;
  const { text, isTight } = gapBetween(new Date(from), new Date(to));
  return (
    <AppText variant="note" tone={isTight ? 'accent' : 'sub'} style={styles.gap}>
      {`↕ ${text}`}
    </AppText>
  );
}

/**
 * Shared by the icon column and the margin of the gaps, which adds the row's own spacing so that a
 * gap starts level with the times.
 */
const ICON_WIDTH = 20;

const styles = StyleSheet.create({
  block: { gap: Spacing.xs, paddingVertical: Spacing.sm },
  // As high as the usual result, so that the options below don't jump.
  loading: { minHeight: 107 },
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  icon: { width: ICON_WIDTH },
  time: { minWidth: 44, fontVariant: ['tabular-nums'] },
  text: { flex: 1 },
  gap: { marginLeft: ICON_WIDTH + Spacing.xs },
  none: { textAlign: 'center' },
});
