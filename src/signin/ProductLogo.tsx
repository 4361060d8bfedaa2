/*
 * Draws the product name as a picture: a tile with the monogram, then the remaining letters as
 * text of a fixed size, so that the two keep their proportions under large system fonts. Screen
 * readers get the row as one image.
 */
import { StyleSheet, View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { RazudeMonogram } from '@/ui/RazudeMonogram';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily } from '@/ui/tokens';

/** The tile stands for the name's first letter. */
export function ProductLogo() {
  const { colorScheme } = useAppTheme();
  return (
    <View accessible accessibilityRole="image" accessibilityLabel="Razude" style={styles.row}>
      <View style={[styles.tile, colorScheme === 'dark' ? styles.outlined : styles.filled]}>
        <RazudeMonogram size={44} />
      </View>
      <AppText allowFontScaling={false} style={styles.name}>
        azude
      </AppText>
    </View>
  );
}

/**
 * Width and height include the border, so the 1.5 outline leaves the dark tile at 64 by 64 like
 * the light one.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
  },
  tile: {
    width: 64,
    height: 64,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
  filled: { backgroundColor: '#1C1C2E' },
  outlined: { borderWidth: 1.5, borderColor: '#e11d48' },
  name: { fontFamily: FontFamily.semibold, fontSize: 38, letterSpacing: -0.5 },
});
