/*
 * Draws a tick box that works in two ways. With `onToggle` it is a checkbox of its own, with role,
 * state and label; without it, it is a plain view. The state always comes from the parent, so a
 * press changes nothing until `checked` does.
 */
import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius } from '@/ui/tokens';

type Props = {
  checked: boolean;
  /** Without it the mark only shows the state of a row that is pressed as a whole. */
  onToggle?: () => void;
  /**
   * Used only together with `onToggle`. The box contains no text, so a pressable mark needs this
   * to have a name.
   */
  accessibilityLabel?: string;
};

export function CheckMark({ checked, onToggle, accessibilityLabel }: Props) {
  const { colors, ink, fills } = useAppTheme();
  const stateColors = checked
    ? { backgroundColor: fills.accent, borderColor: fills.edge }
    : { borderColor: colors.dim };
  const box = (
    <View style={[styles.box, stateColors]}>
      {checked && <Check size={14} strokeWidth={2.5} color={ink.onAccent} />}
    </View>
  );
  // Returning the bare box leaves the press and the role to the row around it, which avoids a
  // checkbox within a checkbox.
  if (!onToggle) return box;
  return (
    <AppPress
      onPress={onToggle}
      accessibilityRole="checkbox"
      accessibilityLabel={accessibilityLabel}
      aria-checked={checked}
      style={styles.target}
    >
      {box}
    </AppPress>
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
  target: { alignItems: 'center', justifyContent: 'center' },
});
