import { Image } from 'expo-image';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { useGroupInfo } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';

/** VK scales covers to 1590 x 400. */
const USUAL_RATIO = 1590 / 400;

/** The community's cover, into which the service can draw variables. */
export function WallVariablesHeader({ groupId }: { groupId: string | null }) {
  const { width } = useWindowDimensions();
  const { colors } = useAppTheme();
  const { data: info, isLoading } = useGroupInfo(useAdminVkApi(), groupId);
  // Most communities have a cover: reserve its space, or the posts would jump down when it appears.
  if (isLoading) {
    const placeholder = { aspectRatio: USUAL_RATIO, backgroundColor: colors.g1 };
    return <View style={[styles.cover, placeholder]} />;
  }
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
      accessibilityLabel="Обложка сообщества"
      style={[styles.cover, { aspectRatio: widest.width / widest.height || 2.5 }]}
    />
  );
}

const styles = StyleSheet.create({
  cover: { marginHorizontal: Spacing.lg, marginBottom: Spacing.sm, borderRadius: Radius.card },
});
