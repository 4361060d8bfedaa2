import { Pressable, StyleSheet, View } from 'react-native';
import { hapticLight } from '@/platform/haptics';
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
    <Pressable
      onPress={() => {
        hapticLight();
        onToggle();
      }}
      hitSlop={10}
      accessibilityRole="checkbox"
      accessibilityLabel={accessibilityLabel}
      aria-checked={checked}
    >
      {box}
    </Pressable>
  );
}

const styles = StyleSheet.create({ checked: { opacity: 0.85 } });
