/*
 * Draws a square that is filled and ticked when checked, and otherwise an empty outline in the
 * caller's colour. It handles no press and sets no role, so the control around it must tell screen
 * readers the state.
 */
import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';

/** The drawn box alone, for the controls that make it pressable. */
export function CheckBox({ checked, outline }: { checked: boolean; outline: string }) {
  const { colors, ink } = useAppTheme();
  // `outline` counts only while unchecked; a checked box takes its border from the theme.
  const fill = checked
    ? { backgroundColor: colors.accent, borderColor: ink.edge }
    : { borderColor: outline };
  return (
    <View style={[styles.box, fill]}>
      {checked && <Check size={14} strokeWidth={2.5} color={colors.onAccent} />}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    width: 22,
    height: 22,
    borderRadius: Radius.sm,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
