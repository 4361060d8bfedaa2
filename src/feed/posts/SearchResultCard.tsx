/*
 * Draws one found post as a card with its author, text, media, badges, counters and import
 * actions. It decides only what is visible and whether the post can be imported; what a press
 * leads to is left to the callbacks. Those for the owner, the comments and the imports get the
 * whole post, so that the caller picks the fields it needs.
 */
import { StyleSheet, View } from 'react-native';
import { ImportActions } from '@/feed/ImportActions';
import { attachmentBadges } from '@/post/attachmentKinds';
import { CardText } from '@/post/card/CardText';
import { MediaTiles } from '@/post/card/MediaTiles';
import type { PostMedia } from '@/post/card/postMedia';
import { PostCounters } from '@/post/published/PostCounters';
import { describePost } from '@/text/quoteText';
import { BadgeRow } from '@/ui/card/BadgeRow';
import { CardFrame } from '@/ui/card/CardFrame';
import { CardHeader, cardStyles } from '@/ui/card/CardHeader';
import { formatDate } from '@/ui/format/formatDate';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppText } from '@/ui/kit/AppText';
import { useNow } from '@/ui/useNow';
import { type FoundPost, getFoundPostKey, getFoundPostUrl } from './foundPosts';

/**
 * Photos come first, then videos. A preview without an address is dropped, though `findLeftOut`
 * still counts it: two photos and three previews, one of them without an address, give four tiles.
 * A photo's one address serves both as thumbnail and in full, while a video has no `full`.
 */
const toPostMedia = ({ photos, video_previews }: FoundPost): PostMedia[] => [
  ...photos.map((url) => ({ thumbnail: url, full: url, isVideo: false })),
  ...video_previews
    .filter(({ url }) => url)
    .map(({ url, duration }) => ({ thumbnail: url, isVideo: true, duration })),
];

type Props = {
  post: FoundPost;
  /** The community that the garage would save it for. */
  groupId: string | null;
  onToGarage: (post: FoundPost) => void;
  onToCreativity: (post: FoundPost) => void;
  onOpenComments: (post: FoundPost) => void;
  onOpenOwner: (post: FoundPost) => void;
  onOpenImage: (addresses: string[], index: number) => void;
  onOpenRef: (ref: string, name?: string) => void;
};

/** A post that a search or a parser found at VK. */
export function SearchResultCard({ post, groupId, ...presses }: Props) {
  // A text of nothing but spaces counts as none: it isn't drawn, and without photos it leaves
  // nothing to import. A post with only a video thus shows its tile but can't be imported.
  const { owner_name: name, text } = post;
  const { likes, reposts, comments, views } = post;
  const media = toPostMedia(post);
  // One moment serves both the card's description and the age under the name, so the two can't
  // disagree within a render.
  const now = useNow();
  return (
    <CardFrame subject={describePost(text, post.date, now)}>
      <CardHeader
        avatar={<AppAvatar name={name} photo={post.owner_avatar_url} />}
        title={name}
        subtitle={
          <AppText variant="note" tone="sub" numberOfLines={2} style={cardStyles.subtitle}>
            {formatDate(post.date, 'age', now) || post.date}
          </AppText>
        }
        onPress={() => presses.onOpenOwner(post)}
      />
      <View style={cardStyles.body}>
        {text.trim() !== '' && (
          <CardText owner={getFoundPostKey(post)} text={text} onOpenRef={presses.onOpenRef} />
        )}
        <MediaTiles media={media} countsCovered onOpenImage={presses.onOpenImage} />
        <BadgeRow badges={attachmentBadges(post.attachment_counts)} />
        <View style={styles.counters}>
          <PostCounters
            likes={{ count: likes }}
            reposts={{ count: reposts }}
            comments={{ count: comments }}
            views={{ count: views }}
            isExact
            onComments={() => presses.onOpenComments(post)}
          />
        </View>
      </View>
      <ImportActions
        postUrl={getFoundPostUrl(post)}
        groupId={groupId}
        canImport={text.trim() !== '' || post.photos.length > 0}
        onToGarage={() => presses.onToGarage(post)}
        onToCreativity={() => presses.onToCreativity(post)}
      />
    </CardFrame>
  );
}

const styles = StyleSheet.create({ counters: { marginTop: 2 } });
