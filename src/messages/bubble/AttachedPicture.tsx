import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { useNameOnCard } from '@/ui/kit/CardSubject';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';

type Props = {
  address: string | undefined;
  /** What a press opens, if it is larger than what is shown. */
  full?: string;
  label?: string;
  /** A photo by default. A sticker is shown uncropped in a square. */
  look?: 'photo' | 'story' | 'sticker' | 'banner';
  onPress?: (address: string) => void;
};

/** A picture in a message; nothing without an address. */
export function AttachedPicture({
  address,
  full = address,
  label = 'Фото',
  look = 'photo',
  onPress,
}: Props) {
  const { colors } = useAppTheme();
  const name = useNameOnCard(label);
  if (!address || !full) return null;
  const image = (
    <Image
      source={address}
      recyclingKey={address}
      cachePolicy="memory-disk"
      contentFit={look === 'sticker' ? 'contain' : 'cover'}
      accessibilityLabel={label}
      style={[styles[look], look !== 'sticker' && { backgroundColor: colors.g2 }]}
    />
  );
  if (!onPress) return <View>{image}</View>;
  return (
    <AppPress onPress={() => onPress(full)} accessibilityLabel={name} style={styles.press}>
      {image}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  press: { alignSelf: 'flex-start' },
  photo: { width: 220, maxWidth: '100%', height: 160, borderRadius: Radius.md },
  story: { width: 140, height: 200, borderRadius: Radius.md },
  sticker: { width: 128, height: 128 },
  banner: { width: '100%', height: 100 },
});
