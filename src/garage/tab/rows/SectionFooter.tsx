import { Pressable, StyleSheet, Text } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

type Props = { count: number; onDeleteAll: () => void };

export function SectionFooter({ count, onDeleteAll }: Props) {
  const { colors } = useAppTheme();
  if (count === 0) return null;
  return (
    <Pressable
      onPress={onDeleteAll}
      accessibilityRole="button"
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: colors.g1 },
        pressed && styles.pressed,
      ]}
    >
      <Text style={[styles.label, { color: colors.err }]}>{`Удалить все (${count})`}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 44,
    marginHorizontal: Spacing.md,
    marginBottom: Spacing.lg,
    borderRadius: Radius.card,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.7 },
  label: { fontSize: FontSize.md, fontWeight: '600' },
});
