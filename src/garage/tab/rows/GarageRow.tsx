import { useRecyclingState } from '@shopify/flash-list';
import { StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import { usePublication } from '@/garage/data/writes/publications';
import { AttachmentBadges } from '@/post/card/AttachmentBadges';
import { CardFrame } from '@/post/card/CardFrame';
import { CardHeader, cardStyles } from '@/post/card/CardHeader';
import { CardText } from '@/post/card/CardText';
import { MediaTiles } from '@/post/card/MediaTiles';
import { OriginBadge } from '@/post/card/OriginBadge';
import { StatusBadge } from '@/post/card/StatusBadge';
import type { GarageItem } from '@/records/posts/garage';
import { ContentLink } from '@/text/links/ContentLink';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CheckMark } from '@/ui/kit/CheckMark';
import { StableDateTimePicker } from '@/ui/StableDateTimePicker';
import { useAppTheme } from '@/ui/ThemeProvider';
import { formatDate } from '@/ui/text/formatDate';
import { PAST_SCHEDULE_ERROR } from '@/ui/text/scheduleDates';
import { Radius } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import type { GarageItemActions } from '../actions/GarageActions';
import { type CardTimer, cardTimerOf, pickDay, pickerStart, pickTime } from './cardTimer';
import { describeItem, type ItemDescription, stripColor } from './describeItem';
import { ItemActions } from './ItemActions';
import { ItemNotes } from './ItemNotes';
import { ItemTimes } from './ItemTimes';
import { PublicationNote } from './PublicationNote';

type Props = {
  item: GarageItem;
  env: GarageEnv;
  actions: GarageItemActions;
  /** Left out while nothing is being selected. */
  selected?: boolean;
  onLongPress?: (id: string) => void;
  onToggleSelect?: (id: string) => void;
  /** Folds the text whenever it changes. */
  resetKey?: number;
  searchQuery?: string;
};

/** The card of one garage item. */
export function GarageRow({
  item,
  env,
  actions,
  selected,
  onLongPress,
  onToggleSelect,
  resetKey,
  searchQuery,
}: Props) {
  const scope = useGarageScope();
  const about = describeItem(item, env, scope);
  const isSelecting = about.editable && selected !== undefined;
  const { status } = item;

  function preview() {
    actions.onPreview({
      text: about.previewText,
      attachments: item.post_attachments,
      groupName: about.groupName,
      scheduledAt: item.scheduled_at,
      vkPostId: item.vk_post_id,
      sourceUrl: item.source_url,
    });
  }

  function pressHeader() {
    if (status === 'vk_managed' && !isSelecting) actions.onOpenVkPost(item);
    else if (!about.editable) actions.onPress(item);
    else if (isSelecting) onToggleSelect?.(item.id);
    else if (status === 'sent' && !item.story_only) preview();
    else actions.onPress(item);
  }

  function pressBody() {
    if (about.editable && status === 'vk_managed') actions.onOpenVkPost(item);
    else if (!about.editable || item.story_only) actions.onPress(item);
    else preview();
  }

  const body = (
    <>
      {item.post_text ? (
        <CardText
          owner={item.id}
          text={item.post_text}
          searchQuery={searchQuery}
          resetKey={resetKey}
          onOpenRef={actions.onOpenRef}
        />
      ) : null}
      {about.sourceLine && (
        <AppText tone="accent" numberOfLines={2} style={styles.source}>
          <ContentLink
            url={item.source_url ?? ''}
            onOpen={() => actions.onOpenRef(item.source_url ?? '')}
          >
            {about.sourceLine}
          </ContentLink>
        </AppText>
      )}
      <MediaTiles media={about.media} onOpenImage={actions.onOpenImage} />
      <AttachmentBadges item={item} />
    </>
  );
  const isBodyPressable = !about.editable || status === 'sent' || status === 'vk_managed';

  return (
    <CardFrame stripColor={stripColor(status)} selected={selected}>
      <CardHeader
        mark={isSelecting && <CheckMark checked={selected} />}
        avatar={<AppAvatar name={about.groupName} />}
        title={about.groupName}
        titleMark={about.hasWatermark && <Mark text="WM" label="С водяным знаком" />}
        subtitle={<ItemTimes item={item} />}
        badges={
          <>
            {item.is_ad && <Mark text="Реклама" />}
            <OriginBadge
              originVkRef={item.origin_vk_ref}
              originClearedAt={item.origin_cleared_at}
            />
            <View>
              <StatusBadge status={status} label={about.sentLabel} />
            </View>
          </>
        }
        onPress={pressHeader}
        onLongPress={about.editable ? () => onLongPress?.(item.id) : undefined}
      />
      {isBodyPressable ? (
        // Its links and pictures are read out one by one; the header offers the same press.
        <AppPress accessible={false} onPress={pressBody} style={cardStyles.body}>
          {body}
        </AppPress>
      ) : (
        <View style={cardStyles.body}>{body}</View>
      )}
      <ItemNotes item={item} />
      <TimerAndActions item={item} about={about} actions={actions} />
    </CardFrame>
  );
}

function Mark({ text, label = text }: { text: string; label?: string }) {
  const { colors, ink } = useAppTheme();
  return (
    <AppText
      variant="tiny"
      weight="semibold"
      accessibilityLabel={label}
      style={[styles.mark, { color: ink.sub, backgroundColor: colors.g2 }]}
    >
      {text}
    </AppText>
  );
}

type FootProps = {
  item: GarageItem;
  about: ItemDescription;
  actions: GarageItemActions;
};

/** The time to send and the buttons that change it; a pick shows at once and lasts until the record changes. */
function TimerAndActions({ item, about, actions }: FootProps) {
  const now = useNow();
  const { id, status, scheduled_at } = item;
  const { canPublish } = about;
  const publication = usePublication(id);
  const editable = about.editable && !publication;
  const [timer, setTimer] = useRecyclingState(() => cardTimerOf(scheduled_at), [id, scheduled_at]);
  const [isRefused, setIsRefused] = useRecyclingState(false, [id, scheduled_at]);
  const [picker, setPicker] = useRecyclingState<'date' | 'time' | null>(null, [id]);

  const dayLabel = timer.day && formatDate(`${timer.day}T00:00`, 'day', now);
  const isFailed = status === 'failed';

  function showPicked(picked: { timer: CardTimer; scheduledAt: string | null }) {
    const { timer, scheduledAt } = picked;
    if (!scheduledAt) toast.error(PAST_SCHEDULE_ERROR);
    else if (!actions.onUpdate(id, { scheduled_at: scheduledAt, status: 'scheduled' })) return;
    setTimer(timer);
    setIsRefused(!scheduledAt);
  }

  function reset() {
    if (!actions.onUpdate(id, { scheduled_at: null, status: 'pending' })) return;
    setTimer({ day: '', time: '' });
    setIsRefused(false);
  }

  return (
    <>
      {isRefused && (
        <AppText tone="err" style={cardStyles.note}>
          {`${[dayLabel, timer.time].filter(Boolean).join(' в ')} · не сохранено`}
        </AppText>
      )}
      {publication && <PublicationNote publication={publication} />}
      {editable && (
        <ItemActions
          item={item}
          actions={actions}
          canPublish={canPublish}
          dayLabel={dayLabel}
          timeLabel={timer.time}
          onPickDay={() => setPicker('date')}
          onPickTime={() => setPicker('time')}
          onReset={scheduled_at && !isFailed ? reset : undefined}
          onSend={() => actions.onSendNow(id, isFailed)}
        />
      )}
      {picker && editable && canPublish && (
        <StableDateTimePicker
          value={pickerStart(timer)}
          mode={picker}
          is24Hour
          minimumDate={picker === 'date' ? new Date() : undefined}
          onChange={(event, moment) => {
            setPicker(null);
            if (event.type !== 'set' || !moment) return;
            showPicked(picker === 'date' ? pickDay(timer, moment) : pickTime(timer, moment));
          }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  source: { lineHeight: 20 },
  mark: {
    flexShrink: 0,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: Radius.sm,
    overflow: 'hidden',
  },
});
