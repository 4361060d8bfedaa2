import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';
import type { VkPhoto } from '@/records/vk/vk';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useNameOnCard } from '@/ui/kit/CardSubject';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, Radius } from '@/ui/tokens';
import { getBestPhotoUrl, getFullPhotoUrl } from '@/vk/pictures';

const SHOWN = 10;

type Props = { photos: VkPhoto[]; onOpenImage: (addresses: string[], index: number) => void };

/** One photo in its own aspect ratio, or up to ten in two columns. */
export function PhotoGrid({ photos, onOpenImage }: Props) {
  const { colors } = useAppTheme();
  const ofAll = useNameOnCard(`из ${photos.length}`);
  const shown = photos.slice(0, SHOWN);
  const addresses = shown.map(getFullPhotoUrl);
  const more = photos.length - SHOWN;
  const [first] = photos;
  const single = photos.length === 1 &&
    first && [styles.single, { aspectRatio: getAspectRatio(first) }];
  return (
    <View style={styles.grid}>
      {shown.map((photo, index) => {
        const address = getBestPhotoUrl(photo);
        return (
          <AppPress
            // biome-ignore lint/suspicious/noArrayIndexKey: with index keys a recycled card reuses its cells.
            key={index}
            onPress={() => onOpenImage(addresses, index)}
            accessibilityLabel={`Фото ${index + 1} ${ofAll}`}
            style={[{ backgroundColor: colors.g2 }, single || styles.cell]}
          >
            <Image
              source={address}
              recyclingKey={address}
              cachePolicy="memory-disk"
              contentFit="cover"
              accessibilityLabel=""
              style={StyleSheet.absoluteFill}
            />
            {more > 0 && index === SHOWN - 1 && (
              <View style={[StyleSheet.absoluteFill, styles.cover]}>
                <AppText style={styles.more}>{`+${more}`}</AppText>
              </View>
            )}
          </AppPress>
        );
      })}
    </View>
  );
}

function getAspectRatio({ sizes }: VkPhoto): number {
  const size = sizes.find(({ width }) => width <= 1080) ?? sizes[0];
  return size?.width && size.height ? size.width / size.height : 16 / 9;
}

const styles = StyleSheet.create({
  grid: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    // On phones a photo that stretches in a row that wraps would lose its aspect ratio.
    alignItems: 'flex-start',
    justifyContent: 'space-between',
    rowGap: 3,
    borderRadius: Radius.md,
    overflow: 'hidden',
  },
  single: { width: '100%' },
  cell: { width: '49.5%', aspectRatio: 1 },
  cover: { backgroundColor: 'rgba(0,0,0,0.4)', alignItems: 'center', justifyContent: 'center' },
  more: { color: '#FFFFFF', fontSize: 28, fontFamily: FontFamily.semibold },
});
