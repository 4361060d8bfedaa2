import { Image } from 'expo-image';
import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { CardFrame } from '@/post/card/CardFrame';
import { CardHeader, cardStyles } from '@/post/card/CardHeader';
import { CardText } from '@/post/card/CardText';
import { MediaTiles } from '@/post/card/MediaTiles';
import { VideoThumb } from '@/post/published/VideoThumb';
import { openContentUrl } from '@/text/links/openContentUrl';
import { formatDate } from '@/ui/format/formatDate';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppLink } from '@/ui/kit/AppLink';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import { type ShownComment, videoAddress } from './ShownComment';
import { UseInPostButtons } from './UseInPostButtons';

export type CommentPresses = {
  onOpenImage: (addresses: string[], index: number) => void;
  onOpenRef: (ref: string, name?: string) => void;
  onOpenAuthor: (author: ShownComment['author']) => void;
  /** A new post begins with it. */
  onHand: (draft: CreativityDraft) => void;
};

type Props = {
  comment: ShownComment;
  presses: CommentPresses;
  /** Set in, below what it answers. */
  isReply?: boolean;
  searchQuery?: string;
  /** Above its text: where it was written. */
  about?: ReactNode;
  /** Below everything it shows. */
  note?: ReactNode;
  /** What folds a long text again. */
  less?: string;
  /** An answer is being sent, so none can be begun. */
  isBusy?: boolean;
  onReply?: () => void;
  onDelete?: () => void;
};

/** Somebody's comment with all it shows, and what can be done with it. */
export function CommentCard({
  comment,
  presses,
  isReply = false,
  searchQuery,
  about,
  note,
  less,
  isBusy,
  onReply,
  onDelete,
}: Props) {
  const { author, text, photos, sticker, videos, others, likes } = comment;
  const isBare = text.trim() === '' && photos.length === 0 && videos.length === 0 && !sticker;
  return (
    <View style={isReply && styles.reply}>
      <CardFrame>
        <CardHeader
          avatar={
            <AppAvatar name={author.name} photo={author.avatar} size={isReply ? 28 : undefined} />
          }
          title={author.name}
          subtitle={
            <AppText variant="note" tone="sub" style={cardStyles.subtitle}>
              {formatDate(new Date(comment.date * 1000), 'moment')}
            </AppText>
          }
          onPress={() => presses.onOpenAuthor(author)}
          end={
            onDelete && (
              <IconButton
                icon={X}
                label={`Удалить комментарий: ${author.name}`}
                tone="sub"
                size="sm"
                onPress={onDelete}
                style={styles.delete}
              />
            )
          }
        />
        <View style={cardStyles.body}>
          {about}
          {text.trim() !== '' && (
            <CardText
              owner={String(comment.id)}
              text={text}
              searchQuery={searchQuery}
              less={less}
              onOpenRef={presses.onOpenRef}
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
          <MediaTiles media={photos} onOpenImage={presses.onOpenImage} />
          {videos.map((video) => {
            const address = videoAddress(video);
            return (
              <AppPress
                key={`${video.owner_id}_${video.id}`}
                disabled={!address}
                ownLook
                accessibilityLabel={`Видео в VK: ${video.title}`}
                onPress={() => address && void openContentUrl(address)}
              >
                <VideoThumb video={video} />
              </AppPress>
            );
          })}
          {isBare && others.length > 0 && (
            <AppText tone="sub">{others.map((kind) => `[${kind}]`).join(' ')}</AppText>
          )}
          {likes > 0 && (
            <AppText
              variant="note"
              tone="sub"
              accessibilityLabel={`Лайки: ${likes}`}
            >{`♥ ${likes}`}</AppText>
          )}
          {note}
        </View>
        <View style={styles.foot}>
          {onReply && <AppLink title="Ответить" disabled={isBusy} onPress={onReply} />}
          <UseInPostButtons comment={comment} onHand={presses.onHand} />
        </View>
      </CardFrame>
    </View>
  );
}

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
});
