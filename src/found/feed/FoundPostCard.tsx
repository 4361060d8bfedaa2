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
import type { FoundWays } from '../useFoundScreen';
import { useToGarage } from '../useToGarage';
import { addressOf, type FoundPost, foundKey } from './foundPosts';

const BADGES = {
  doc: { label: 'Док', icon: Paperclip },
  audio: { label: 'Аудио', icon: Music },
  link: { label: 'Ссылка', icon: ExternalLink },
  poll: { label: 'Опрос', icon: ChartColumn },
  market: { label: 'Товар', icon: ShoppingBag },
};

function badgesOf({ attachment_counts }: FoundPost) {
  return Object.entries(attachment_counts).flatMap(([kind, count]) => {
    if (!(kind in BADGES)) return [];
    const { label, icon } = BADGES[kind as keyof typeof BADGES];
    return [{ icon, label: count > 1 ? `${label} ×${count}` : label }];
  });
}

const mediaOf = ({ photos, video_previews }: FoundPost): PostMedia[] => [
  ...photos.map((url) => ({ thumbnail: url, full: url, isVideo: false })),
  ...video_previews
    .filter(({ url }) => url)
    .map(({ url, duration }) => ({ thumbnail: url, isVideo: true, duration })),
];

type Props = {
  post: FoundPost;
  ways: FoundWays;
  /** The parser that takes it to the garage; none when there is none, which is told. */
  chooseParser: () => string | undefined;
};

/** A post that a search or a parser found at VK. */
export function FoundPostCard({ post, ways, chooseParser }: Props) {
  const { owner_id, owner_name: name, owner_avatar_url: avatar, text, photos } = post;
  const { likes, reposts, comments, views } = post;
  const toGarage = useToGarage();
  const address = addressOf(post);
  const media = mediaOf(post);
  return (
    <CardFrame>
      <CardHeader
        avatar={<AppAvatar name={name} photo={avatar} />}
        title={name}
        subtitle={
          <AppText variant="note" tone="sub" numberOfLines={2} style={cardStyles.subtitle}>
            {formatDate(post.date, 'ago')}
          </AppText>
        }
        onPress={() => ways.openOwner(owner_id, name, avatar ?? undefined)}
      />
      <View style={cardStyles.body}>
        {text.trim() !== '' && (
          <CardText owner={foundKey(post)} text={text} onOpenRef={ways.openRef} />
        )}
        <MediaTiles media={media} countsCovered onOpenImage={ways.openImage} />
        <BadgeRow badges={badgesOf(post)} />
        <View style={styles.counters}>
          <PostCounters
            likes={{ count: likes }}
            reposts={{ count: reposts }}
            comments={{ count: comments }}
            views={{ count: views }}
            onComments={() => ways.openComments(owner_id, post.post_id)}
          />
        </View>
      </View>
      <TakeActions
        address={address}
        canTake={text.trim() !== '' || photos.length > 0}
        onToGarage={() => {
          const parser = chooseParser();
          if (!parser) return;
          const attachments = photos.map((url) => ({ type: 'photo', url }));
          const source = { source_url: address, source_group_name: name };
          void toGarage({ text, attachments, ...source }, parser);
        }}
        onToCreativity={() =>
          ways.openDraft({ text, attachments: photos, sourceUrl: address, authorName: name })
        }
      />
    </CardFrame>
  );
}

const styles = StyleSheet.create({ counters: { marginTop: 2 } });
