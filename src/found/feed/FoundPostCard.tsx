/*
 * Draws one found post as a card: owner, age, text, media tiles, attachment badges, counters and
 * the buttons that take the post further. The component keeps no state of its own. Two pure
 * helpers turn the raw record into badges and tiles, and presses leave through the callbacks in
 * the props, with the whole post handed back so that the caller needs no lookup.
 */
import ChartColumn from 'lucide-react-native/icons/chart-column';
import ExternalLink from 'lucide-react-native/icons/external-link';
import Music from 'lucide-react-native/icons/music';
import Paperclip from 'lucide-react-native/icons/paperclip';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';
import { StyleSheet, View } from 'react-native';
import { TakeActions } from '@/found/TakeActions';
import { BadgeRow } from '@/post/card/BadgeRow';
import { CardFrame } from '@/post/card/CardFrame';
import { CardHeader, cardStyles } from '@/post/card/CardHeader';
import { CardText } from '@/post/card/CardText';
import { MediaTiles } from '@/post/card/MediaTiles';
import type { PostMedia } from '@/post/card/postMedia';
import { PostCounters } from '@/post/published/PostCounters';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppText } from '@/ui/kit/AppText';
import { formatDate } from '@/ui/text/formatDate';
import { addressOf, type FoundPost, foundKey } from './foundPosts';

/**
 * Keyed by the attachment kinds that occur in `attachment_counts`. A kind without an entry here
 * simply shows no badge, so supporting a new one means adding a line.
 */
const BADGES = {
  doc: { label: 'Док', icon: Paperclip },
  audio: { label: 'Аудио', icon: Music },
  link: { label: 'Ссылка', icon: ExternalLink },
  poll: { label: 'Опрос', icon: ChartColumn },
  market: { label: 'Товар', icon: ShoppingBag },
};

/**
 * The badges follow the key order of `attachment_counts`, not that of `BADGES`. For example `{
 * doc: 2, poll: 1 }` gives "Док ×2" and then the bare "Опрос".
 */
function badgesOf({ attachment_counts }: FoundPost) {
  return Object.entries(attachment_counts).flatMap(([kind, count]) => {
    // This test is what makes the cast below hold: an unknown kind would otherwise destructure
    // `undefined` and throw. The empty array disappears in `flatMap`.
    if (!(kind in BADGES)) return [];
    const { label, icon } = BADGES[kind as keyof typeof BADGES];
    return [{ icon, label: count > 1 ? `${label} ×${count}` : label }];
  });
}

/**
 * Photos come before videos in the tiles. A photo uses one address for both sizes, while a video
 * carries its preview and duration but no `full`. Videos whose preview address is empty are
 * dropped, as their tile would have no picture.
 */
const mediaOf = ({ photos, video_previews }: FoundPost): PostMedia[] => [
  ...photos.map((url) => ({ thumbnail: url, full: url, isVideo: false })),
  ...video_previews
    .filter(({ url }) => url)
    .map(({ url, duration }) => ({ thumbnail: url, isVideo: true, duration })),
];

/**
 * Everything except `post` is gathered into `presses` by the component, so a callback added here
 * needs no change in the destructuring.
 */
type Props = {
  post: FoundPost;
  onToGarage: (post: FoundPost) => void;
  onToCreativity: (post: FoundPost) => void;
  onOpenComments: (post: FoundPost) => void;
  onOpenOwner: (post: FoundPost) => void;
  onOpenImage: (addresses: string[], index: number) => void;
  onOpenRef: (ref: string, name?: string) => void;
};

/** A post that a search or a parser found at VK. */
export function FoundPostCard({ post, ...presses }: Props) {
  // The text is tested twice below, trimmed both times. Blank text draws no text block, and such a
  // post can then be taken only if it has a photo: videos or a poll alone leave `canTake` false.
  const { owner_name: name, text } = post;
  const { likes, reposts, comments, views } = post;
  const media = mediaOf(post);
  return (
    <CardFrame>
      <CardHeader
        avatar={<AppAvatar name={name} photo={post.owner_avatar_url} />}
        title={name}
        subtitle={
          <AppText variant="note" tone="sub" numberOfLines={2} style={cardStyles.subtitle}>
            {formatDate(post.date, 'ago')}
          </AppText>
        }
        onPress={() => presses.onOpenOwner(post)}
      />
      <View style={cardStyles.body}>
        {text.trim() !== '' && (
          <CardText owner={foundKey(post)} text={text} onOpenRef={presses.onOpenRef} />
        )}
        <MediaTiles media={media} countsCovered onOpenImage={presses.onOpenImage} />
        <BadgeRow badges={badgesOf(post)} />
        <View style={styles.counters}>
          <PostCounters
            likes={{ count: likes }}
            reposts={{ count: reposts }}
            comments={{ count: comments }}
            views={{ count: views }}
            onComments={() => presses.onOpenComments(post)}
          />
        </View>
      </View>
      <TakeActions
        address={addressOf(post)}
        canTake={text.trim() !== '' || post.photos.length > 0}
        onToGarage={() => presses.onToGarage(post)}
        onToCreativity={() => presses.onToCreativity(post)}
      />
    </CardFrame>
  );
}

const styles = StyleSheet.create({ counters: { marginTop: 2 } });
