import { StyleSheet, View } from 'react-native';
import type { RepostedPost } from '@/records/vk/vk';
import { renderVkText } from '@/text/renderVkText';
import { formatDate } from '@/ui/format/formatDate';
import { AppAvatar } from '@/ui/kit/AppAvatar';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useToday } from '@/ui/useNow';
import { type Authors, getAuthorInfo } from '@/vk/authors';
import { extractPhotos, extractVideos } from '@/vk/pictures';
import { OtherAttachments } from './OtherAttachments';
import { PhotoGrid } from './PhotoGrid';
import { VideoThumb } from './VideoThumb';

type Props = {
  post: RepostedPost;
  authors: Authors;
  searchQuery?: string;
  onOpenImage: (addresses: string[], index: number) => void;
  onOpenRef: (ref: string, name?: string) => void;
};

/** A reposted post inside a repost. */
export function RepostBlock({ post, authors, searchQuery, onOpenImage, onOpenRef }: Props) {
  const { colors, ink } = useAppTheme();
  const { name, avatar } = getAuthorInfo(post.from_id, authors);
  const photos = extractPhotos(post.attachments);
  const today = useToday();
  return (
    <View style={[styles.block, { borderLeftColor: colors.accent }]}>
      <View style={styles.head}>
        <AppAvatar name={name} photo={avatar} size={24} />
        <AppText variant="note" weight="semibold" numberOfLines={1} style={styles.name}>
          {name}
        </AppText>
        <AppText variant="note" tone="sub">
          {formatDate(new Date(post.date * 1000), 'wall', today)}
        </AppText>
      </View>
      {post.text !== '' && (
        <AppText selectable numberOfLines={6} style={styles.text}>
          {renderVkText(post.text, ink.text, ink.accent, { onOpenVkRef: onOpenRef }, searchQuery)}
        </AppText>
      )}
      {photos.length > 0 && <PhotoGrid photos={photos} onOpenImage={onOpenImage} />}
      {extractVideos(post.attachments).map((video) => (
        <VideoThumb key={`${video.owner_id}_${video.id}`} video={video} />
      ))}
      <OtherAttachments attachments={post.attachments} />
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: Spacing.sm, paddingLeft: Spacing.md, borderLeftWidth: 3 },
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: Spacing.sm,
  },
  name: { maxWidth: '75%' },
  text: { lineHeight: 20 },
});
