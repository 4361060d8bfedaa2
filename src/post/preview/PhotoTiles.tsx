/*
 * Lays the first photos of a post in one row of equal squares and reports a press by its index. As
 * the tiles are cut from the start of the list, that index also holds in the full list, so a
 * viewer can go on to the photos that have no tile.
 */
import { Image } from 'expo-image';
import { PixelRatio, StyleSheet, useWindowDimensions, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Overlay, Radius, Spacing } from '@/ui/tokens';
import { fitPhotoUrl } from '@/vk/pictures';

const MAX_TILES = 4;

type Props = { addresses: string[]; onOpen: (index: number) => void };

/** The first photos side by side; the last tile shows how many more there are. */
export function PhotoTiles({ addresses, onOpen }: Props) {
  const { colors } = useAppTheme();
  const tiles = addresses.slice(0, MAX_TILES);
  // With 7 addresses there are 4 tiles and the last one says +3; with 4 or fewer this is 0 and no
  // veil is drawn.
  const more = addresses.length - tiles.length;
  const { width } = useWindowDimensions();
  // An upper bound for the width of a tile in physical pixels, as gaps and margins aren't
  // subtracted: 400 points with 4 tiles at a density of 3 give 300.
  const pixels = PixelRatio.getPixelSizeForLayoutSize(width / tiles.length);
  // The same photo can occur twice, so only its first tile is keyed by the address alone; ['a',
  // 'a'] gives the keys 'a:' and 'a:1'.
  return (
    <View style={styles.row}>
      {tiles.map((address, index) => (
        <AppPress
          key={`${address}:${tiles.indexOf(address) === index ? '' : index}`}
          onPress={() => onOpen(index)}
          accessibilityLabel={`Фото ${index + 1} из ${addresses.length}`}
          style={[styles.tile, { backgroundColor: colors.g3 }]}
        >
          <Image
            source={fitPhotoUrl(address, pixels)}
            contentFit="cover"
            transition={150}
            accessibilityLabel=""
            style={styles.photo}
          />
          {more > 0 && index === MAX_TILES - 1 && (
            <View style={styles.veil}>
              <AppText variant="title" style={styles.more}>{`+${more}`}</AppText>
            </View>
          )}
        </AppPress>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: Spacing.xs },
  tile: { flex: 1, aspectRatio: 1, borderRadius: Radius.sm, overflow: 'hidden' },
  photo: { width: '100%', height: '100%' },
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: Overlay.backdrop,
  },
  more: { color: '#FFFFFF' },
});
