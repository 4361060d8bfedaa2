/*
 * Draws one comment as a card: a header that opens the author, the text, sticker, photos and
 * videos, then a foot with the reply button and the buttons that turn the comment into a post. The
 * card takes a ShownComment, so it doesn't depend on which API the comment came from. It changes
 * nothing itself: presses go to the callbacks in `actions`, or to `onReply` and `onDelete`; only a
 * video is opened directly. What a new post can take is decided by findUsableParts, and
 * createDraftFromComment builds the draft at the press.
 */
import { Image } from 'expo-image';
import type { LucideIcon } from 'lucide-react-native';
import FileText from 'lucide-react-native/icons/file-text';
import ImageIcon from 'lucide-react-native/icons/image';
import Paperclip from 'lucide-react-native/icons/paperclip';
import Video from 'lucide-react-native/icons/video';
import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { CardText } from '@/post/card/CardText';
import { MediaTiles } from '@/post/card/MediaTiles';
import { VideoThumb } from '@/post/published/VideoThumb';
import { openContentUrl } from '@/text/links/openContentUrl';
import { CardButton } from '@/ui/card/CardButton';
import { CardFrame } from '@/ui/card/CardFrame';
import { CardHeader, cardStyles } from '@/ui/card/CardHeader';
import { formatDate } from '@/ui/format/formatDate';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import { useToday } from '@/ui/useNow';
import { getVideoUrl } from '@/vk/pictures';
import {
  type CommentPart,
  createDraftFromComment,
  findUsableParts,
} from './createDraftFromComment';
import type { ShownComment } from './ShownComment';

/**
 * What any card can lead to, whichever comment it shows, so one object can serve a whole list.
 * What depends on the single comment, replying and deleting, comes as separate props.
 * useCommentActions builds the default set.
 */
export type CommentActions = {
  onOpenImage: (addresses: string[], index: number) => void;
  /**
   * Called for links inside the comment's text; CardText passes the reference.
   */
  onOpenRef: (ref: string, name?: string) => void;
  /**
   * Gets the whole author and not just the id, so that the page can be opened with the name and
   * avatar already known here.
   */
  onOpenAuthor: (author: ShownComment['author']) => void;
  /** Starts a new post with the draft. */
  onUseInPost: (draft: CreativityDraft) => void;
};

type Props = {
  comment: ShownComment;
  actions: CommentActions;
  /** Indented, below the comment that it answers. */
  isReply?: boolean;
  /**
   * Only passed on to the text; the author's name and the attachments don't use it.
   */
  searchQuery?: string;
  /** The current time, to tell the comment's age in place of its date. */
  now?: Date;
  /** Shown above the text, such as a quote of the commented post. */
  context?: ReactNode;
  /** Shown below the content. */
  footnote?: ReactNode;
  /** The label of the link that collapses a long text again. Without it there is no such link. */
  collapseLabel?: string;
  /**
   * Without it the card has no reply button.
   */
  onReply?: () => void;
  /**
   * Without it the header has no cross. The card doesn't ask before calling it, so a confirmation
   * is up to the caller.
   */
  onDelete?: () => void;
};

/** A comment with its attachments and actions. */
export function CommentCard({
  comment,
  actions,
  isReply = false,
  searchQuery,
  now,
  context,
  footnote,
  collapseLabel,
  onReply,
  onDelete,
}: Props) {
  const { author, text, photos, sticker, videos, otherKinds, likes } = comment;
  // Videos don't count here: a comment with just a video and a document shows the video and also
  // "[doc]". Once there is text, a photo or a sticker, the other kinds are not named on the card.
  const isEmpty = text.trim() === '' && photos.length === 0 && !sticker;
  // The reference day for the date when `now` is missing. The hook runs in either case, because
  // hooks can't be called conditionally.
  const today = useToday();
  return (
    <View style={isReply && styles.reply}>
      <CardFrame subject={author.name}>
        <CardHeader
          avatar={
            <AppAvatar name={author.name} photo={author.avatar} size={isReply ? 28 : undefined} />
          }
          title={author.name}
          subtitle={
            <AppText variant="note" tone="sub" style={cardStyles.subtitle}>
              {formatDate(new Date(comment.date * 1000), now ? 'age' : 'comment', now ?? today)}
            </AppText>
          }
          onPress={() => actions.onOpenAuthor(author)}
          end={
            onDelete && (
              <IconButton
                icon={X}
                label="Удалить комментарий"
                tone="sub"
                size="sm"
                onPress={onDelete}
                style={styles.delete}
              />
            )
          }
        />
        <View style={cardStyles.body}>
          {context}
          {text.trim() !== '' && (
            <CardText
              owner={String(comment.id)}
              text={text}
              searchQuery={searchQuery}
              collapseLabel={collapseLabel}
              onOpenRef={actions.onOpenRef}
            />
          )}
          {sticker !== '' && (
            <Image
              source={sticker}
              recyclingKey={sticker}
              cachePolicy="memory-disk"
              contentFit="contain"
              accessibilityLabel="Стикер"
              style={styles.sticker}
            />
          )}
          <MediaTiles media={photos} onOpenImage={actions.onOpenImage} />
          {videos.map((video, index) => {
            // May be empty for a video that has no address to open. The thumbnail is then still
            // drawn, but the press is disabled.
            const url = getVideoUrl(video);
            return (
              <AppPress
                // biome-ignore lint/suspicious/noArrayIndexKey: the service may leave out a video's ids.
                key={index}
                disabled={!url}
                ownLook
                accessibilityLabel={`Видео в VK: ${video.title}`}
                onPress={() => url && void openContentUrl(url)}
              >
                <VideoThumb video={video} />
              </AppPress>
            );
          })}
          {isEmpty && otherKinds.length > 0 && (
            <AppText tone="sub">{otherKinds.map((kind) => `[${kind}]`).join(' ')}</AppText>
          )}
          {likes > 0 && (
            <AppText
              variant="note"
              tone="sub"
              accessibilityLabel={`Лайки: ${likes}`}
            >{`♥ ${likes}`}</AppText>
          )}
          {footnote}
        </View>
        <View style={styles.foot}>
          {onReply && <CardButton label="Ответить" variant="main" edge="left" onPress={onReply} />}
          <UseInPostButtons comment={comment} actions={actions} />
        </View>
      </CardFrame>
    </View>
  );
}

/**
 * `isAlwaysShown` keeps a button in place, though disabled, when the comment lacks that part; the
 * others disappear.
 */
type Part = { part: CommentPart; icon: LucideIcon; label: string; isAlwaysShown?: boolean };

/**
 * The order here is the order on the card. A comment with text alone gets an active text button
 * and a disabled photo button. With text and a photo both are active and "all" joins them, three
 * buttons in total; the video button stays away until a video has a `vk_ref`.
 */
const PARTS: Part[] = [
  { part: 'text', icon: FileText, label: 'Текст в новость', isAlwaysShown: true },
  { part: 'photos', icon: ImageIcon, label: 'Фото в новость', isAlwaysShown: true },
  { part: 'videos', icon: Video, label: 'Видео в новость' },
  { part: 'all', icon: Paperclip, label: 'Всё в новость' },
];

/** Buttons that start a new post with parts of a comment. */
function UseInPostButtons({ comment, actions }: Pick<Props, 'comment' | 'actions'>) {
  // Decides both which buttons appear and which are disabled. The draft itself is created only
  // when a button is pressed, so drawing a card builds none.
  const usable = findUsableParts(comment);
  return (
    <View style={styles.parts}>
      {PARTS.filter(({ part, isAlwaysShown }) => usable[part] || isAlwaysShown).map(
        ({ part, icon, label }) => (
          <IconButton
            key={part}
            icon={icon}
            label={label}
            size="sm"
            tone="sub"
            disabled={!usable[part]}
            onPress={() => actions.onUseInPost(createDraftFromComment(comment, part))}
          />
        ),
      )}
    </View>
  );
}

/**
 * The foot wraps, so the part buttons can move below the reply button on a narrow card;
 * `marginLeft: 'auto'` keeps them at the right edge with or without a reply button. The negative
 * margins of the cross and of the part buttons shift them by Spacing.sm to the right.
 */
const styles = StyleSheet.create({
  reply: { marginLeft: Spacing.xl },
  delete: { marginRight: -Spacing.sm },
  sticker: { width: 112, height: 112 },
  foot: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    minHeight: 40,
    paddingVertical: Spacing.xs,
  },
  parts: { flexDirection: 'row', marginLeft: 'auto', marginRight: -Spacing.sm },
});
