import Clock from 'lucide-react-native/icons/clock';
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import Pin from 'lucide-react-native/icons/pin';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PostReachStats, WallPost } from '@/records/vk/vk';
import { describePost } from '@/text/quoteText';
import { CardFrame } from '@/ui/card/CardFrame';
import { CardHeader, cardStyles } from '@/ui/card/CardHeader';
import { formatDate } from '@/ui/format/formatDate';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import { useToday } from '@/ui/useNow';
import { type Author, type Authors, getAuthorInfo } from '@/vk/authors';
import { extractPhotos, extractVideos } from '@/vk/pictures';
import { getPostKey } from '@/vk/wallPost';
import { CardText } from '../card/CardText';
import { OtherAttachments } from './OtherAttachments';
import { PhotoGrid } from './PhotoGrid';
import { PostCounters } from './PostCounters';
import { RepostBlock } from './RepostBlock';
import { VideoThumb } from './VideoThumb';

const SHOWN_LETTERS = 300;

type Props<T> = {
  post: T;
  authors: Authors;
  reachStats?: PostReachStats;
  showsReach?: boolean;
  /** When the post's deletion timer is due. */
  deleteAt?: string;
  searchQuery?: string;
  /** Opens the post with its comments. */
  onPress?: (post: T) => void;
  onMenuPress?: (post: T) => void;
  onOpenAuthor?: (id: number, author: Author) => void;
  /** More actions, below the content. */
  footer?: ReactNode;
  onOpenImage: (addresses: string[], index: number) => void;
  onOpenRef: (ref: string, name?: string) => void;
};

/** The card of a published post, with its counters. */
export function WallPostCard<T extends WallPost>({
  post,
  authors,
  reachStats,
  showsReach,
  deleteAt,
  searchQuery,
  onPress,
  onMenuPress,
  onOpenAuthor,
  footer,
  onOpenImage,
  onOpenRef,
}: Props<T>) {
  const author = getAuthorInfo(post.from_id, authors);
  const { name, avatar } = author;
  const today = useToday();
  const publishedAt = new Date(post.date * 1000);
  const date = formatDate(publishedAt, 'wall', today);
  const deletion = (form: 'moment' | 'wall') =>
    deleteAt && `Удалится ${formatDate(deleteAt, form, today)}`;
  const photos = extractPhotos(post.attachments);
  const videos = extractVideos(post.attachments);
  const signer = post.signer_id && authors.profiles[post.signer_id];
  return (
    <CardFrame subject={describePost(post.text, publishedAt, today)}>
      <CardHeader
        avatar={<AppAvatar name={name} photo={avatar} />}
        title={name}
        accessibilityLabel={[
          `${name} ${formatDate(publishedAt, 'moment', today)}`,
          deletion('moment'),
        ]
          .filter(Boolean)
          .join('. ')}
        titleMark={
          post.is_pinned && (
            <View accessible accessibilityLabel="Закреплена">
              <AppIcon icon={Pin} size={14} tone="accent" />
            </View>
          )
        }
        subtitle={
          <>
            <AppText variant="note" tone="sub" numberOfLines={2} style={cardStyles.subtitle}>
              {date}
            </AppText>
            {deleteAt && (
              <View style={styles.timer}>
                <AppIcon icon={Clock} size={13} tone="err" />
                <AppText variant="note" tone="err" style={styles.deletion}>
                  {deletion('wall')}
                </AppText>
              </View>
            )}
          </>
        }
        onPress={onOpenAuthor && (() => onOpenAuthor(post.from_id, author))}
        end={
          onMenuPress && (
            <IconButton
              icon={EllipsisVertical}
              label="Действия с записью"
              tone="sub"
              size="sm"
              onPress={() => onMenuPress(post)}
              style={styles.menu}
            />
          )
        }
      />
      {/* Outside the body: a press on the text selects it or opens a link, and never the post. */}
      {post.text !== '' && (
        <View style={styles.text}>
          <CardText
            owner={getPostKey(post)}
            text={post.text}
            searchQuery={searchQuery}
            budget={SHOWN_LETTERS}
            expandLabel="Показать полностью"
            onOpenRef={onOpenRef}
          />
        </View>
      )}
      <Body onPress={onPress && (() => onPress(post))}>
        {photos.length > 0 && <PhotoGrid photos={photos} onOpenImage={onOpenImage} />}
        {videos.map((video) => (
          <VideoThumb key={`${video.owner_id}_${video.id}`} video={video} />
        ))}
        <OtherAttachments attachments={post.attachments} />
        {/* The repost of a repost has both: the inner one is often empty itself. */}
        {post.copy_history.map((repost) => (
          <RepostBlock
            key={getPostKey(repost)}
            post={repost}
            authors={authors}
            searchQuery={searchQuery}
            onOpenImage={onOpenImage}
            onOpenRef={onOpenRef}
          />
        ))}
        {signer && (
          <AppText variant="note" tone="sub" numberOfLines={1}>
            {`Автор: ${signer.first_name} ${signer.last_name}`}
          </AppText>
        )}
        <PostCounters
          {...post}
          reachStats={reachStats}
          showsReach={showsReach}
          onComments={onPress && (() => onPress(post))}
        />
      </Body>
      {footer}
    </CardFrame>
  );
}

/** Not a button for screen readers, which would hide the parts inside. The comment counter does the same. */
function Body({ onPress, children }: { onPress?: () => void; children: ReactNode }) {
  const style = [cardStyles.body, styles.body];
  if (!onPress) return <View style={style}>{children}</View>;
  return (
    <AppPress
      accessible={false}
      accessibilityRole="none"
      focusable={false}
      ownLook
      onPress={onPress}
      // Holding a finger on a repost's text selects it, and must not open the post when it is lifted.
      onLongPress={() => {}}
      delayLongPress={350}
      style={style}
    >
      {children}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  text: { paddingBottom: Spacing.sm + 2 },
  body: { paddingBottom: Spacing.md },
  timer: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  deletion: { flexShrink: 1 },
  menu: { marginRight: -Spacing.sm },
});
