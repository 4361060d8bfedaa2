import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';
import { NO_SELECTION, useGarageTab, useGarageTabStore } from '../garageTabState';

/** Lies over the bottom of the list while posts are selected. */
export function SelectionBar({ onDelete }: { onDelete: () => void }) {
  const { colors } = useAppTheme();
  const tab = useGarageTabStore();
  const count = useGarageTab((state) => state.selectedIds.size);
  if (count === 0) return null;
  return (
    <View
      style={[styles.bar, { backgroundColor: colors.g1, borderColor: colors.border }]}
      role="toolbar"
    >
      <Pressable
        onPress={() => tab.setState(NO_SELECTION)}
        accessibilityRole="button"
        style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      >
        <Text style={[styles.label, { color: colors.sub }]}>Отмена</Text>
      </Pressable>
      <Text aria-live="polite" style={[styles.count, { color: colors.text }]}>
        {`Выбрано: ${count}`}
      </Text>
      <Pressable
        onPress={onDelete}
        accessibilityRole="button"
        style={({ pressed }) => [
          styles.button,
          { backgroundColor: colors.err },
          pressed && styles.pressed,
        ]}
      >
        <Text style={[styles.label, styles.onError]}>Удалить</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: Spacing.md,
    right: Spacing.md,
    bottom: Spacing.md,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    padding: Spacing.sm,
    borderWidth: 1,
    borderRadius: Radius.xl,
    boxShadow: '0 4px 16px rgba(0,0,0,0.18)',
  },
  button: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: Spacing.lg,
    borderRadius: Radius.lg,
  },
  pressed: { opacity: 0.7 },
  label: { fontSize: FontSize.body, fontWeight: '600' },
  onError: { color: '#FFFFFF' },
  count: { flexShrink: 1, fontSize: FontSize.body, fontWeight: '600' },
});
