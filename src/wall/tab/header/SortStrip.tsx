import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { Spacing } from '@/ui/tokens';
import type { WallView } from '../list/buildWallList';
import { getSort, getSortTone, isMetricSort, PERIOD_OPTIONS } from '../list/wallSorts';

/** Shows the chosen sorting, with a button that resets it. */
export function SortStrip({ view, onReset }: { view: WallView; onReset: () => void }) {
  const { sortMode, periodDays } = view;
  const tone = getSortTone(sortMode);
  const period = PERIOD_OPTIONS.find(({ days }) => days === periodDays)?.label;
  const { label } = getSort(sortMode);
  return (
    <View style={styles.strip}>
      <AppIcon icon={SlidersHorizontal} size={16} tone={tone} />
      <AppText variant="chip" tone={tone} style={styles.label}>
        {isMetricSort(sortMode) ? `${label} · ${period}` : label}
      </AppText>
      <IconButton icon={X} size={16} tone={tone} label="Сбросить сортировку" onPress={onReset} />
    </View>
  );
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    // The button's padding already leaves enough space.
    marginTop: -Spacing.sm,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.md,
  },
  label: { flexShrink: 1 },
});
