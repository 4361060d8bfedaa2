/*
 * Draws the card of a post waiting at VK, with a header, text, media and up to two buttons. The
 * source decides almost everything: a suggested post shows its author and can be approved or
 * rejected, with editing in a menu, while a scheduled one has edit and delete buttons. Handlers
 * are optional, and a missing one removes its control. `isGroupKnown` and `isKindKnown` drop from
 * the card what already stands above it.
 */
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import { StyleSheet, View } from 'react-native';
import { CardText } from '@/post/card/CardText';
import { MediaTiles } from '@/post/card/MediaTiles';
import { postMedia } from '@/post/card/postMedia';
import { StatusBadge } from '@/post/card/StatusBadge';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';
import { contentTextLength } from '@/text/parseContentText';
import { describePost } from '@/text/quoteText';
import { CardActions, CardButton } from '@/ui/card/CardButton';
import { CardFrame } from '@/ui/card/CardFrame';
import { CardHeader, cardStyles } from '@/ui/card/CardHeader';
import { formatDate } from '@/ui/format/formatDate';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { ContextMenu } from '@/ui/sheets/ContextMenu';
import { useContextMenu } from '@/ui/sheets/useContextMenu';
import { useToday } from '@/ui/useNow';

type Press = (post: QueuedVkPost) => void;

/**
 * The handlers from `onApprove` to `onPress` are gathered into `on` and get the whole post, so a
 * parent can share one function among its rows.
 */
type Props = {
  post: QueuedVkPost;
  onApprove?: Press;
  onReject?: Press;
  onEdit?: Press;
  onDelete?: Press;
  onPress?: Press;
  onOpenImage: (addresses: string[], index: number) => void;
  onOpenRef: (ref: string, name?: string) => void;
  searchQuery?: string;
  /** Above the card stands which community it belongs to. */
  isGroupKnown?: boolean;
  /** Above the card stands that the post is a suggested one. */
  isKindKnown?: boolean;
};

/** The card of a post in one of VK's queues: suggested by a visitor, or scheduled at VK. */
export function VkPostRow({
  post,
  searchQuery,
  isGroupKnown,
  isKindKnown,
  onOpenImage,
  onOpenRef,
  ...on
}: Props) {
  const today = useToday();
  const isSuggested = post.source === 'suggested';
  // Empty for a scheduled post and possibly for a suggested one, in which case the header falls
  // back to the community or the date.
  const author = isSuggested ? post.from_name : '';
  // Serves only as the name for the avatar; the title and subtitle use `post.group_name` itself,
  // so the placeholder letter isn't shown there as a name.
  const groupName = post.group_name ?? 'G';
  const date = formatDate(post.date, 'dd.MM HH:mm', today);
  // Taken out into a constant so that TypeScript still knows it is defined inside the arrow
  // function below; `on.onEdit` needs `?.` there for want of this.
  const { onPress } = on;

  // The header has three layouts. With an author, the title is the author, and the subtitle is
  // "community · date", or the date alone if the community is known. Without one, an unknown
  // community becomes the title with the date under it. Without one and with a known community,
  // the date is the title, and both avatar and subtitle go.
  return (
    <CardFrame
      subject={describePost(post.text, post.date, today)}
      stripColor={isSuggested ? '#ef4444' : '#22c55e'}
    >
      <CardHeader
        avatar={
          (author || !isGroupKnown) && (
            <AppAvatar
              name={author || groupName}
              photo={(author && post.from_photo) || undefined}
            />
          )
        }
        title={author || (isGroupKnown ? date : post.group_name)}
        subtitle={
          (author || !isGroupKnown) && (
            <AppText variant="note" tone="sub" numberOfLines={2} style={cardStyles.subtitle}>
              {[!isGroupKnown && author && post.group_name, date].filter(Boolean).join(' · ')}
            </AppText>
          )
        }
        badges={
          !isKindKnown && <StatusBadge status={isSuggested ? 'vk_suggested' : 'vk_postponed'} />
        }
        end={isSuggested && on.onEdit && <EditMenu onEdit={() => on.onEdit?.(post)} />}
        onPress={onPress && (() => onPress(post))}
      />
      <View style={cardStyles.body}>
        {contentTextLength(post.text) > 0 ? (
          <CardText
            owner={vkPostId(post)}
            text={post.text}
            searchQuery={searchQuery}
            onOpenRef={onOpenRef}
          />
        ) : (
          <AppText tone="sub">(нет текста)</AppText>
        )}
        <MediaTiles media={postMedia(post.attachments)} countsCovered onOpenImage={onOpenImage} />
      </View>
      {isSuggested ? (
        <Foot
          left={{ label: 'Отклонить', variant: 'plain', press: on.onReject }}
          right={{ label: 'Одобрить', variant: 'accent', press: on.onApprove }}
          post={post}
        />
      ) : (
        <Foot
          left={{ label: 'Изменить', variant: 'accent', press: on.onEdit }}
          right={{ label: 'Удалить', variant: 'danger', press: on.onDelete }}
          post={post}
        />
      )}
    </CardFrame>
  );
}

/**
 * A choice without `press` is dropped by `Foot`, so callers can pass both sides without checking
 * their handlers.
 */
type Choice = { label: string; variant: 'plain' | 'accent' | 'danger'; press?: Press };

function Foot({ left, right, post }: { left: Choice; right: Choice; post: QueuedVkPost }) {
  // Filtering comes before the layout, so the position counts only the buttons that remain: if the
  // left one is missing, the right one gets the left edge and no dot before it.
  const choices = [left, right].filter(({ press }) => press);
  // Keeps the space under the content when there are no buttons to provide it.
  if (choices.length === 0) return <View style={styles.end} />;
  return (
    <CardActions>
      {choices.map(({ label, variant, press }, index) => (
        <View key={label} style={styles.choice}>
          {index > 0 && <AppText tone="dim">·</AppText>}
          <CardButton
            label={label}
            variant={variant}
            edge={index === 0 ? 'left' : undefined}
            onPress={() => press?.(post)}
          />
        </View>
      ))}
    </CardActions>
  );
}

function EditMenu({ onEdit }: { onEdit: () => void }) {
  const { menuRef, openMenu, closeMenu, menuProps } = useContextMenu();
  // The menu is closed first, so that it isn't left open over whatever `onEdit` brings up.
  const edit = () => {
    closeMenu();
    onEdit();
  };
  // `collapsable={false}` keeps this view in Android's native tree; a view that only wraps others
  // may be flattened away, and the ref would have nothing to measure.
  return (
    <View ref={menuRef} collapsable={false}>
      <IconButton
        icon={EllipsisVertical}
        label="Ещё"
        size="sm"
        tone="sub"
        haptic="none"
        onPress={() => openMenu([{ label: 'Редактировать', onPress: edit }])}
      />
      <ContextMenu {...menuProps} />
    </View>
  );
}

const styles = StyleSheet.create({
  end: { height: 12 },
  choice: { flexDirection: 'row', alignItems: 'center' },
});
