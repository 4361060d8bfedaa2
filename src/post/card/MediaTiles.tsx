import { Image } from 'expo-image';
import { PixelRatio, StyleSheet, useWindowDimensions, View } from 'react-native';
import { formatDuration } from '@/ui/format/formatNumber';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useNameOnCard } from '@/ui/kit/CardSubject';
import { PictureLabel } from '@/ui/kit/PictureLabel';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { fitPhotoUrl } from '@/vk/pictures';
import type { PostMedia } from './postMedia';

/**
 * Tied to TILE_SHARE: four tiles take 92% of the row and leave 8% for the three gaps. Five would
 * need 115% and run out of the row.
 */
const SHOWN = 4;
/** Of the row, even if there are fewer tiles: leaves room for the gaps, also on the smallest phones. */
const TILE_SHARE = 0.23;

type Props = {
  media: PostMedia[];
  /** Whether "+N" on the last tile includes that tile. */
  countsCovered?: boolean;
  /**
   * The index counts within the addresses, not within the media, because entries without a full
   * address are not in that list.
   */
  onOpenImage: (addresses: string[], index: number) => void;
};

/** The first four pictures and videos of a post. */
export function MediaTiles({ media, countsCovered = false, onOpenImage }: Props) {
  // Entries without a full address drop out here, so positions in this list can be lower than
  // those in the media.
  const addresses = media.flatMap(({ full }) => full ?? []);
  // Counts the entries before this one that have a full address. With photo, video without an
  // address, photo, the third tile has index 2 in the media but opens address 1.
  const getImageIndex = (index: number) => media.slice(0, index).filter(({ full }) => full).length;
  // Zero or negative when everything fits, so it is tested before use. Seven entries give 3: the
  // last tile says "+3", or "+4" when the covered tile counts too.
  const hidden = media.length - SHOWN;
  const rowWidth = useWindowDimensions().width - 2 * (Spacing.lg + Spacing.md);
  // Layout units become device pixels here: a row 300 wide gives tiles of 69, which is 207 pixels
  // at a density of 3.
  const pixels = PixelRatio.getPixelSizeForLayoutSize(rowWidth * TILE_SHARE);
  // Has to stay below the window hook, since hooks must run in the same order on every render.
  if (media.length === 0) return null;
  return (
    <View style={styles.row}>
      {media.slice(0, SHOWN).map((entry, index) => (
        <Tile
          // biome-ignore lint/suspicious/noArrayIndexKey: with index keys a recycled card reuses its tiles.
          key={index}
          {...entry}
          thumbnail={entry.thumbnail && fitPhotoUrl(entry.thumbnail, pixels)}
          more={index === SHOWN - 1 && hidden > 0 ? hidden + (countsCovered ? 1 : 0) : 0}
          label={`${entry.isVideo ? 'Видео' : 'Фото'} ${index + 1} из ${media.length}`}
          onPress={() => onOpenImage(addresses, getImageIndex(index))}
        />
      ))}
    </View>
  );
}

type TileProps = PostMedia & { more: number; label: string; onPress: () => void };

function Tile({ thumbnail, full, isVideo, duration = 0, more, label, onPress }: TileProps) {
  const { colors } = useAppTheme();
  const name = useNameOnCard(label);
  // The text says video without checking isVideo, because postMedia lets only videos through
  // without a thumbnail.
  if (!thumbnail) {
    return (
      <View style={[styles.tile, styles.dark]}>
        <AppText style={styles.white}>▶</AppText>
        <AppText variant="tiny" style={styles.white}>
          Видео
        </AppText>
        {more > 0 && <More count={more} />}
      </View>
    );
  }
  // The press carries the label for the whole tile, so the picture's own label is empty. The
  // recycling key makes the image view drop the old picture when a reused tile gets another
  // address.
  return (
    <AppPress
      onPress={onPress}
      disabled={!full}
      ownLook={!full}
      haptic="none"
      accessibilityLabel={name}
      style={[styles.tile, { backgroundColor: colors.g2 }]}
    >
      <Image
        source={thumbnail}
        recyclingKey={thumbnail}
        cachePolicy="memory-disk"
        contentFit="cover"
        accessibilityLabel=""
        style={StyleSheet.absoluteFill}
      />
      {isVideo && (
        <PictureLabel text={duration > 0 ? `▶ ${formatDuration(duration)}` : '▶'} side="left" />
      )}
      {more > 0 && <More count={more} />}
    </AppPress>
  );
}

const More = ({ count }: { count: number }) => (
  <View style={[StyleSheet.absoluteFill, styles.cover]}>
    <AppText variant="heading" style={styles.white}>{`+${count}`}</AppText>
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: Spacing.xs + 2 },
  tile: {
    width: `${100 * TILE_SHARE}%`,
    aspectRatio: 1,
    borderRadius: Radius.sm + 2,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  dark: { backgroundColor: '#2b2b33' },
  white: { color: '#FFFFFF' },
  cover: { backgroundColor: 'rgba(0,0,0,0.55)', alignItems: 'center', justifyContent: 'center' },
});
