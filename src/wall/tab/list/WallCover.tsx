import { Image } from 'expo-image';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { Radius, Spacing } from '@/ui/tokens';
import { useGroupInfo } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';

/** The community's cover as VK shows it now. */
export function WallCover({ groupId }: { groupId: string | null }) {
  const { width } = useWindowDimensions();
  const { data: info } = useGroupInfo(useAdminVkApi(), groupId);
  if (!info?.cover?.enabled) return null;
  const images = [...info.cover.images].sort((a, b) => b.width - a.width);
  const [widest] = images;
  if (!widest) return null;
  const { url } = images.find((image) => image.width <= width * 2) ?? widest;
  return (
    <Image
      source={url}
      recyclingKey={url}
      cachePolicy="memory-disk"
      contentFit="cover"
      accessibilityRole="image"
      accessibilityLabel="Обложка сообщества"
      style={[styles.cover, { aspectRatio: widest.width / widest.height || 2.5 }]}
    />
  );
}

const styles = StyleSheet.create({
  cover: { marginHorizontal: Spacing.md, marginBottom: Spacing.sm, borderRadius: Radius.card },
});
