/*
 * Draws the short bar centred at the top of a sheet, in a theme colour; it handles no touches
 * itself.
 */
import { StyleSheet, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

export function SheetHandle() {
  const { colors } = useAppTheme();
  return (
    <View style={styles.area}>
      <View style={[styles.handle, { backgroundColor: colors.dim }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  area: { alignItems: 'center', paddingVertical: Spacing.md },
  handle: { width: 36, height: 4, borderRadius: 2 },
});
