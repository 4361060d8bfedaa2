import { Image } from 'expo-image';
import Play from 'lucide-react-native/icons/play';
import { StyleSheet, View } from 'react-native';
import type { VkVideo } from '@/records/vk/vk';
import { formatDuration } from '@/ui/format/formatNumber';
import { AppText } from '@/ui/kit/AppText';
import { PictureLabel } from '@/ui/kit/PictureLabel';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { getVideoThumbUrl } from '@/vk/pictures';

/** The thumbnail of a post's video. */
export function VideoThumb({ video }: { video: VkVideo }) {
  const { colors } = useAppTheme();
  const address = getVideoThumbUrl(video);
  return (
    <View style={[styles.box, { backgroundColor: colors.g2 }]}>
      <View style={[styles.picture, { backgroundColor: colors.g3 }]}>
        {address !== '' && (
          <Image
            source={address}
            recyclingKey={address}
            cachePolicy="memory-disk"
            contentFit="cover"
            accessibilityLabel=""
            style={StyleSheet.absoluteFill}
          />
        )}
        <View style={styles.play} accessibilityRole="image" accessibilityLabel="Видео">
          <Play size={24} color="#FFFFFF" fill="#FFFFFF" />
        </View>
        {video.duration > 0 && <PictureLabel text={formatDuration(video.duration)} />}
      </View>
      {video.title !== '' && (
        <AppText variant="note" tone="sub" numberOfLines={1} style={styles.title}>
          {video.title}
        </AppText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { borderRadius: Radius.md, overflow: 'hidden' },
  picture: { height: 160, alignItems: 'center', justifyContent: 'center' },
  play: {
    width: 48,
    height: 48,
    paddingLeft: 3,
    borderRadius: Radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  title: { paddingHorizontal: Spacing.sm, paddingVertical: Spacing.xs + 2 },
});
