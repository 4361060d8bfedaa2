/*
 * Draws the card of one garage item, from the header through text, source, media and badges to the
 * notes and the foot. `describeItem` tells what the item allows and how it is named; together with
 * the status and selection mode this decides whether a press opens the VK post, opens the item,
 * toggles it or previews it. Header and body have separate handlers, and only the header takes
 * part in selection. The card keeps no selection of its own: that comes in by props, and presses
 * go out through `actions` and the two callbacks.
 */
import CircleDashed from 'lucide-react-native/icons/circle-dashed';
import { StyleSheet, View } from 'react-native';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import { attachmentBadges } from '@/post/attachmentKinds';
import { CardText } from '@/post/card/CardText';
import { MediaTiles } from '@/post/card/MediaTiles';
import { OriginBadge } from '@/post/card/OriginBadge';
import { StatusBadge, statusTexts } from '@/post/card/StatusBadge';
import type { GarageItem } from '@/records/posts/garage';
import { ContentLink } from '@/text/links/ContentLink';
import { describePost } from '@/text/quoteText';
import { BadgeRow } from '@/ui/card/BadgeRow';
import { CardFrame } from '@/ui/card/CardFrame';
import { CardHeader, cardStyles } from '@/ui/card/CardHeader';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import type { GarageItemActions } from '../actions/GarageActions';
import { describeItem, getStripColor } from './describeItem';
import { ItemFoot } from './ItemFoot';
import { ItemNotes } from './ItemNotes';
import { describeTime, ItemTimes } from './ItemTimes';

type Props = {
  item: GarageItem;
  env: GarageEnv;
  actions: GarageItemActions;
  /** Above the card stands which community it belongs to. */
  isGroupKnown?: boolean;
  /** Above the card stands this status. */
  knownStatus?: GarageItem['status'];
  /** Undefined outside selection mode. */
  selected?: boolean;
  /**
   * Called with the id of the item, and only for editable ones; the others have no long press.
   */
  onLongPress?: (id: string) => void;
  /**
   * Called by a press on the header while the card is editable and `selected` is defined.
   */
  onToggleSelect?: (id: string) => void;
  /** A new value collapses the text. */
  resetKey?: number;
  searchQuery?: string;
};

/** The card of one garage item. */
export function GarageRow({
  item,
  env,
  actions,
  isGroupKnown = false,
  knownStatus,
  selected,
  onLongPress,
  onToggleSelect,
  resetKey,
  searchQuery,
}: Props) {
  // The only use of `env`; everything below asks `about` instead.
  const about = describeItem(item, env);
  // Tests against undefined and not for truth, as `false` is an unchecked card in selection mode.
  // A card that can't be edited gets no check box even then.
  const isSelecting = about.editable && selected !== undefined;
  const { status } = item;
  // One value for the subject and the spoken time, so both are worded from the same moment.
  const now = useNow();
  const subject = describePost(item.post_text, item.scheduled_at ?? item.created_at, now);
  // Placed in one of two spots: beside the title, or among the badges when the community stands
  // above the card and there is no title.
  const watermark = about.hasWatermark && <Mark text="WM" />;
  // A status that repeats the heading is left out, unless `sent_to` has more than one entry: under
  // a `sent` heading, one entry shows no badge and two do, with `about.sentLabel` as its label. A
  // missing `sent_to` counts as 0.
  const hasStatus = status !== knownStatus || (item.sent_to?.length ?? 0) > 1;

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
    // The order matters, as the first match wins. A `vk_managed` card opens its VK post, but in
    // selection mode it falls through to the toggle. The `sent` check comes after that, so a sent
    // card can be selected too; outside selection mode it is previewed, unless it is a story only.
    if (status === 'vk_managed' && !isSelecting) actions.onOpenVkPost(item);
    else if (!about.editable) actions.onPress(item);
    else if (isSelecting) onToggleSelect?.(item.id);
    else if (status === 'sent' && !item.story_only) preview();
    else actions.onPress(item);
  }

  function pressBody() {
    // The last branch gets only editable `sent` items that aren't stories alone, because the body
    // of any other editable item is pressable just for `vk_managed`, which is caught here.
    if (about.editable && status === 'vk_managed') actions.onOpenVkPost(item);
    else if (!about.editable || item.story_only) actions.onPress(item);
    else preview();
  }

  // VK too leaves out blank lines around a text.
  const text = item.post_text?.trim();
  // Shared by the pressable and the plain wrapper below, so the contents are the same in both. A
  // text that is empty after the trim leaves out `CardText`.
  const body = (
    <>
      {text ? (
        <CardText
          owner={item.id}
          text={text}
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
      <BadgeRow badges={getBadges(item)} />
    </>
  );
  // The body of an editable post that still waits, such as a `failed` one, doesn't react to a
  // press; outside selection mode its header opens it.
  const isBodyPressable = !about.editable || status === 'sent' || status === 'vk_managed';

  // The spoken label is joined from the parts that apply: false or undefined ones are filtered out
  // first, so no separator stands without a text beside it.
  return (
    <CardFrame subject={subject} stripColor={getStripColor(status)} selected={selected}>
      <CardHeader
        checked={isSelecting ? selected : undefined}
        avatar={!isGroupKnown && <AppAvatar name={about.groupName} />}
        title={isGroupKnown ? undefined : about.groupName}
        titleMark={!isGroupKnown && watermark}
        subtitle={<ItemTimes item={item} isTitle={isGroupKnown} />}
        badges={
          <>
            {(item.is_ad || (isGroupKnown && watermark)) && (
              <View style={styles.marks}>
                {isGroupKnown && watermark}
                {item.is_ad && <Mark text="Реклама" />}
              </View>
            )}
            <OriginBadge
              originVkRef={item.origin_vk_ref}
              originClearedAt={item.origin_cleared_at}
            />
            {hasStatus && (
              <View>
                <StatusBadge status={status} label={about.sentLabel} />
              </View>
            )}
          </>
        }
        accessibilityLabel={[
          // Whoever selects cards goes from one check box to the next, past their texts.
          isSelecting && subject,
          about.groupName,
          describeTime(item, now),
          about.sentLabel ?? statusTexts[status],
          item.is_ad && 'Реклама',
          about.hasWatermark && 'С водяным знаком',
        ]
          .filter(Boolean)
          .join(' · ')}
        onPress={pressHeader}
        onLongPress={about.editable ? () => onLongPress?.(item.id) : undefined}
      />
      {isBodyPressable ? (
        // For screen readers the links and pictures inside stay separate; the header has the same action.
        <AppPress accessible={false} onPress={pressBody} style={cardStyles.body}>
          {body}
        </AppPress>
      ) : (
        <View style={cardStyles.body}>{body}</View>
      )}
      <ItemNotes item={item} isGroupLost={about.isGroupLost} />
      <ItemFoot item={item} about={about} actions={actions} />
    </CardFrame>
  );
}

function Mark({ text }: { text: string }) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.mark, { backgroundColor: colors.g2 }]}>
      <AppText variant="tiny" weight="semibold" tone="sub">
        {text}
      </AppText>
    </View>
  );
}

/** Badges for the attachments that `MediaTiles` doesn't show, and for the story. */
function getBadges({ post_attachments, story_only, story_enabled }: GarageItem) {
  const count = (type: string) => post_attachments.filter((each) => each.type === type).length;
  // Limits a count to 0 or 1: with two polls `count` gives 2 and the badge gets 1, while documents
  // keep their full number.
  const has = (type: string) => Math.min(1, count(type));
  const badges = attachmentBadges({ doc: count('doc'), poll: has('poll'), market: has('market') });
  // The story badge goes after those of the attachments. At most one is added, and `story_only`
  // wins when both flags are set.
  if (story_only) badges.push({ icon: CircleDashed, label: 'Только история' });
  else if (story_enabled) badges.push({ icon: CircleDashed, label: 'История' });
  return badges;
}

/**
 * `flexShrink: 0` keeps a mark whole in a narrow row, so its neighbours have to give way.
 */
const styles = StyleSheet.create({
  source: { lineHeight: 20 },
  marks: { flexDirection: 'row', gap: Spacing.xs },
  mark: {
    flexShrink: 0,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: Radius.sm,
  },
});
