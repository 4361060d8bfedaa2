/*
 * Draws the bottom of a garage card: the scheduled time with its reset button, the action buttons
 * and the picker, or a progress note while the post is being published. A pick travels from the
 * picker through `pickDay` or `pickTime` to `showPicked`, which either saves it with
 * `actions.onUpdate` or keeps it on the card as refused. The list recycles its cells, so the local
 * state is tied to the post and starts afresh when the cell gets another one. A running
 * publication hides everything that could edit the post.
 */
import { useRecyclingState } from '@shopify/flash-list';
import { useEffect } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import {
  CHECKING_OUTCOME_TEXT,
  type Publication,
  usePublication,
} from '@/garage/data/writes/publications';
import type { GarageItem } from '@/records/posts/garage';
import { CardActions, CardButton } from '@/ui/card/CardButton';
import { cardStyles } from '@/ui/card/CardHeader';
import { formatDate } from '@/ui/format/formatDate';
import { AppText } from '@/ui/kit/AppText';
import { StableDateTimePicker } from '@/ui/StableDateTimePicker';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import type { GarageItemActions } from '../actions/GarageActions';
import { useGarageTabStore } from '../garageTabState';
import { type Picked, pickDay, pickerStart, pickTime, toCardTimer } from './cardTimer';
import type { ItemDescription } from './describeItem';
import { ItemActions } from './ItemActions';

type Props = {
  item: GarageItem;
  about: ItemDescription;
  actions: GarageItemActions;
};

/** The card's buttons with the scheduled time. A picked time shows at once, until the record changes. */
export function ItemFoot({ item, about, actions }: Props) {
  const now = useNow();
  const { id, status, scheduled_at } = item;
  const { canPublish } = about;
  const publication = usePublication(id);
  const editable = about.editable && !publication;
  // A new stored time rebuilds the timer, which also drops any half the user had already chosen.
  const [timer, setTimer] = useRecyclingState(() => toCardTimer(scheduled_at), [id, scheduled_at]);
  const [isRefused, setIsRefused] = useRecyclingState(false, [id, scheduled_at]);
  // Tied to the id alone: an open picker survives a change of the stored time, but isn't carried
  // over to another post in the same cell.
  const [picker, setPicker] = useRecyclingState<'date' | 'time' | null>(null, [id]);

  const tab = useGarageTabStore();
  const isPicking = picker !== null;
  // Tells the tab's store that a picker is open. The cleanup also runs when the card unmounts
  // meanwhile, so the flag doesn't stay set.
  useEffect(() => {
    if (!isPicking) return;
    tab.setState({ isAsking: true });
    return () => tab.setState({ isAsking: false });
  }, [tab, isPicking]);

  // With `T00:00` JavaScript reads the day as local time; a bare date would mean midnight in UTC,
  // which is still the day before in zones west of it.
  const dayLabel = timer.day && formatDate(`${timer.day}T00:00`, 'garageDay', now);
  const isFailed = status === 'failed';
  // A card whose post has failed tells in its header when that was to be.
  const canReset = editable && scheduled_at && !['failed', 'sent', 'vk_managed'].includes(status);

  function showPicked(picked: Picked) {
    const isProblem = 'problem' in picked;
    if (isProblem) toast.error(picked.problem);
    else if (!actions.onUpdate(id, { scheduled_at: picked.scheduledAt, status: 'scheduled' }))
      return;
    // Not reached when the update is turned down, so the card then stays as it was. A refused
    // timer keeps its chosen flags: at 14:20 a lone 14:21 is refused, and choosing today next
    // saves it.
    setTimer(picked.timer);
    setIsRefused(isProblem);
  }

  function reset() {
    if (!actions.onUpdate(id, { scheduled_at: null, status: 'pending' })) return;
    // Both halves go together with their chosen flags, so the next pick starts from nothing.
    setTimer({ day: '', time: '' });
    setIsRefused(false);
  }

  return (
    <>
      {(isRefused || canReset) && (
        <View style={styles.timer}>
          <AppText tone={isRefused ? 'err' : 'accent'} style={styles.moment}>
            {isRefused
              ? `${[dayLabel, timer.time].filter(Boolean).join(' в ')} · не сохранено`
              : `${dayLabel} · ${timer.time}`}
          </AppText>
          {canReset && (
            <CardButton label="сбросить" edge="right" disabled={!canPublish} onPress={reset} />
          )}
        </View>
      )}
      {publication && <PublicationNote publication={publication} />}
      {!about.editable && !publication && <View style={styles.end} />}
      {editable && (
        <ItemActions
          item={item}
          actions={actions}
          canPublish={canPublish}
          dayLabel={dayLabel}
          timeLabel={timer.time}
          onPickDay={() => setPicker('date')}
          onPickTime={() => setPicker('time')}
          onSend={() => actions.onSendNow(id, isFailed)}
        />
      )}
      {picker && editable && canPublish && (
        <StableDateTimePicker
          value={pickerStart(timer)}
          mode={picker}
          is24Hour
          minimumDate={picker === 'date' ? now : undefined}
          onChange={(event, moment) => {
            // Comes before the checks, so that a dismissed picker closes too.
            setPicker(null);
            if (event.type !== 'set' || !moment) return;
            // Only the date picker has a minimum, so a time already past can get here; `pickTime`
            // returns it as a problem.
            const pick = picker === 'date' ? pickDay : pickTime;
            showPicked(pick(timer, moment, scheduled_at));
          }}
        />
      )}
    </>
  );
}

const PUBLICATION_TEXTS: Record<Publication, string> = {
  sending: 'Отправляется…',
  checking: CHECKING_OUTCOME_TEXT,
};

/** Replaces a card's buttons while its post is being published. */
function PublicationNote({ publication }: { publication: Publication }) {
  const { ink } = useAppTheme();
  return (
    <CardActions>
      <ActivityIndicator size="small" color={ink.accent} />
      <AppText tone="sub" aria-live="polite" style={[cardStyles.note, styles.publication]}>
        {PUBLICATION_TEXTS[publication]}
      </AppText>
    </CardActions>
  );
}

const styles = StyleSheet.create({
  timer: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, marginTop: Spacing.sm },
  moment: { flex: 1 },
  end: { height: Spacing.md },
  publication: { flex: 1, marginTop: 0 },
});
