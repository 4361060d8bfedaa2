import { Pressable, StyleSheet, Text } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize } from '@/ui/tokens';

type Props = { label: string; onPress: () => void; disabled?: boolean; isDanger?: boolean };

/** A lesser action below the main buttons. */
export function EditorLink({ label, onPress, disabled = false, isDanger = false }: Props) {
  const { colors } = useAppTheme();
  return (
    <Pressable
      onPress={onPress}
      disabled={disabled}
      accessibilityRole="button"
      aria-disabled={disabled}
      style={({ pressed }) => [styles.link, pressed && styles.pressed, disabled && styles.disabled]}
    >
      <Text style={[styles.label, { color: isDanger ? colors.err : colors.sub }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  link: { minHeight: 36, justifyContent: 'center' },
  pressed: { opacity: 0.7 },
  disabled: { opacity: 0.4 },
  label: { fontSize: FontSize.body },
});
