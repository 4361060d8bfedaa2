import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';
import { AppChip } from '@/ui/kit/AppChip';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import type { WallView } from '../list/buildWallList';
import {
  isMetricSort,
  PERIOD_OPTIONS,
  SORT_OPTIONS,
  type SortMode,
  sortToneOf,
} from '../list/wallSorts';

type Props = {
  isOpen: boolean;
  view: WallView;
  onChange: (change: Partial<WallView>) => void;
  onClose: () => void;
};

/** The order of the wall; one by how posts did stays open for its period. */
export function SortSheet({ isOpen, view, onChange, onClose }: Props) {
  const { colors } = useAppTheme();
  const { sortMode, periodDays } = view;

  function choose(mode: SortMode) {
    onChange({ sortMode: mode });
    if (!isMetricSort(mode)) onClose();
  }

  const option = ({ key, label }: (typeof SORT_OPTIONS)[number]) => {
    const isChosen = key === sortMode;
    const chosenTone = sortToneOf(key);
    return (
      <AppPress
        key={key}
        onPress={() => choose(key)}
        accessibilityRole="radio"
        accessibilityLabel={label}
        aria-checked={isChosen}
        style={styles.row}
      >
        <AppText
          variant="row"
          tone={isChosen || key === 'delete_timer' ? chosenTone : 'text'}
          style={styles.label}
        >
          {label}
        </AppText>
        {isChosen && <AppIcon icon={Check} tone={chosenTone} />}
      </AppPress>
    );
  };

  return (
    <ValueSheet
      value={isOpen || null}
      snapPoints={['82%']}
      enableDynamicSizing={false}
      onClose={onClose}
    >
      {() => (
        <>
          <AppText accessibilityRole="header" variant="heading" style={styles.title}>
            Сортировка
          </AppText>
          {SORT_OPTIONS.filter(({ key }) => key !== 'delete_timer').map(option)}
          {isMetricSort(sortMode) && (
            <>
              <AppText accessibilityRole="header" variant="heading" style={styles.period}>
                Период
              </AppText>
              <View style={styles.chips}>
                {PERIOD_OPTIONS.map(({ days, label }) => (
                  <AppChip
                    key={days}
                    label={label}
                    active={days === periodDays}
                    onPress={() => onChange({ periodDays: days })}
                  />
                ))}
              </View>
            </>
          )}
          <View style={[styles.separator, { backgroundColor: colors.sep }]} />
          {SORT_OPTIONS.filter(({ key }) => key === 'delete_timer').map(option)}
        </>
      )}
    </ValueSheet>
  );
}

const styles = StyleSheet.create({
  title: { marginBottom: Spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md, minHeight: 44 },
  label: { flex: 1 },
  period: { marginTop: Spacing.md, marginBottom: Spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  separator: { height: StyleSheet.hairlineWidth, marginVertical: Spacing.md },
});
