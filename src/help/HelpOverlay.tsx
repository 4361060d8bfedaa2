import { StyleSheet, View } from 'react-native';
import { HelpScreen } from '@/help/HelpScreen';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { useAppTheme } from '@/ui/ThemeProvider';

/** Shows help above everything else, from `openHelp` to `closeHelp`. */
export function HelpOverlay() {
  const { colors } = useAppTheme();
  const { helpParams, closeHelp } = useTabNavigation();
  if (!helpParams) return null;
  const { page, anchor } = helpParams;
  return (
    <View style={[styles.layer, { backgroundColor: colors.bg }]}>
      <HelpScreen key={`${page}:${anchor ?? ''}`} page={page} anchor={anchor} onBack={closeHelp} />
    </View>
  );
}

const styles = StyleSheet.create({ layer: { ...StyleSheet.absoluteFill, zIndex: 120 } });
