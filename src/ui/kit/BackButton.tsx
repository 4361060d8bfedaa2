import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { Pressable, StyleSheet, Text } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, IconSize, IconStroke, Spacing } from '@/ui/tokens';

/** "Назад" at the start of a screen's header; its chevron stands at the edge of the header's content. */
export function BackButton({ onPress }: { onPress: () => void }) {
  const { colors } = useAppTheme();
  return (
    <Pressable
      onPress={onPress}
      hitSlop={Spacing.sm}
      accessibilityRole="button"
      accessibilityLabel="Назад"
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <ChevronLeft size={IconSize.md} strokeWidth={IconStroke} color={colors.accent} />
      <Text style={[styles.label, { color: colors.accent }]}>Назад</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', minHeight: 44, marginLeft: -Spacing.sm },
  pressed: { opacity: 0.7 },
  label: { fontSize: FontSize.lg },
});
