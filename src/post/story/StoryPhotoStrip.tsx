import { Image } from 'expo-image';
import { PixelRatio, ScrollView, StyleSheet } from 'react-native';
import { resolveUrl } from '@/core/api/mediaAddress';
import { AppPress } from '@/ui/kit/AppPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { fitPhotoUrl } from '@/vk/pictures';
import type { StoryPhoto } from './storyDraft';

const SIZE = 64;

type Props = {
  photos: readonly StoryPhoto[];
  selectedUrl: string | null;
  onSelect: (url: string) => void;
  onOpen: (index: number) => void;
};

/** Chooses the story's photo among those of the post. A long press opens the photo. */
export function StoryPhotoStrip({ photos, selectedUrl, onSelect, onOpen }: Props) {
  const { colors, ink } = useAppTheme();
  if (photos.length < 2) return null;
  const pixels = PixelRatio.getPixelSizeForLayoutSize(SIZE);
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.strip}
    >
      {photos.map(({ url }, index) => (
        <AppPress
          // biome-ignore lint/suspicious/noArrayIndexKey: a post can have the same photo twice.
          key={index}
          onPress={() => onSelect(url)}
          onLongPress={() => onOpen(index)}
          accessibilityLabel={`Фото ${index + 1}`}
          aria-selected={url === selectedUrl}
          style={[
            styles.photo,
            { backgroundColor: colors.g2 },
            url === selectedUrl && { borderWidth: 2, borderColor: ink.accent },
          ]}
        >
          <Image
            source={fitPhotoUrl(resolveUrl(url) ?? url, pixels)}
            contentFit="cover"
            style={styles.picture}
          />
        </AppPress>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  strip: { gap: Spacing.sm },
  photo: { width: SIZE, height: SIZE, borderRadius: Radius.sm, overflow: 'hidden' },
  picture: { width: '100%', height: '100%' },
});
