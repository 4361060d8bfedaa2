/*
 * Shows how many posts are selected, between a button that gives up the selection and one that
 * deletes. The count is read from the garage tab's store and cancelling writes to that same store,
 * so the bar goes away by itself once nothing is selected. Deleting is left to the caller.
 */
import { StyleSheet, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { NO_SELECTION, useGarageTab, useGarageTabStore } from '../garageTabState';

/** Lies over the bottom of the list while posts are selected. */
export function SelectionBar({ onDelete }: { onDelete: () => void }) {
  const { colors, fills } = useAppTheme();
  const { bottom } = useScreenInsets();
  const tab = useGarageTabStore();
  const count = useGarageTab((state) => state.selectedIds.size);
  // Large letters leave no room for it between the buttons.
  const isAbove = useFontScale() > 1.2;
  // Stands below all the hooks, since React needs the same hooks to run in every render.
  if (count === 0) return null;
  // One element for two places: at a font scale of 1.3 it comes first and fills a row of its own,
  // at 1.2 or less it stands between the buttons.
  const selected = (
    <AppText variant="action" aria-live="polite" style={isAbove ? styles.above : styles.count}>
      {`Выбрано: ${count}`}
    </AppText>
  );
  return (
    <View
      style={[
        styles.bar,
        { bottom: Spacing.md + bottom, backgroundColor: colors.g1, borderColor: colors.border },
      ]}
      role="toolbar"
    >
      {isAbove && selected}
      <AppPress onPress={() => tab.setState(NO_SELECTION)} style={styles.button}>
        <AppText variant="action" tone="sub">
          Отмена
        </AppText>
      </AppPress>
      {!isAbove && selected}
      <AppPress onPress={onDelete} style={[styles.button, { backgroundColor: fills.err }]}>
        <AppText variant="action" style={styles.onError}>
          Удалить
        </AppText>
      </AppPress>
    </View>
  );
}

/**
 * The full width of `above` works together with flexWrap: the count takes the first row and the
 * buttons wrap to the next.
 */
const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: Spacing.md,
    right: Spacing.md,
    flexDirection: 'row',
    flexWrap: 'wrap',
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
    paddingHorizontal: Spacing.md,
    borderRadius: Radius.lg,
  },
  onError: { color: '#FFFFFF' },
  count: { flexShrink: 1 },
  above: { width: '100%', textAlign: 'center' },
});
