import { StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { CheckBox } from '@/ui/kit/CheckBox';
import { useAppTheme } from '@/ui/ThemeProvider';

type Props = {
  checked: boolean;
  /** Without it the mark only shows a state. */
  onToggle?: () => void;
  accessibilityLabel?: string;
};

export function CheckMark({ checked, onToggle, accessibilityLabel }: Props) {
  const { colors } = useAppTheme();
  const box = (
    <View style={checked && styles.checked}>
      <CheckBox checked={checked} outline={colors.dim} />
    </View>
  );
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
  checked: { opacity: 0.85 },
  target: { alignItems: 'center', justifyContent: 'center' },
});
