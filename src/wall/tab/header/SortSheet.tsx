import { StyleSheet, View } from 'react-native';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import type { WallView } from '../list/buildWallList';
import {
  getSortTone,
  isMetricSort,
  PERIOD_OPTIONS,
  SORT_OPTIONS,
  type SortMode,
} from '../list/wallSorts';

type Props = {
  isOpen: boolean;
  view: WallView;
  onChange: (change: Partial<WallView>) => void;
  onClose: () => void;
};

/** Chooses the sorting. Stays open after a choice that also needs a period. */
export function SortSheet({ isOpen, view, onChange, onClose }: Props) {
  const { colors } = useAppTheme();
  const { sortMode, periodDays } = view;

  function choose(mode: SortMode) {
    onChange({ sortMode: mode });
    if (!isMetricSort(mode)) onClose();
  }

  const option = ({ key, label }: (typeof SORT_OPTIONS)[number]) => (
    <AppRow
      key={key}
      nested
      title={label}
      tone={key === sortMode || key === 'delete_timer' ? getSortTone(key) : 'text'}
      isChosen={key === sortMode}
      onPress={() => choose(key)}
    />
  );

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
              <ChipChoice
                options={PERIOD_OPTIONS.map(({ days, label }) => ({ value: days, label }))}
                chosen={periodDays}
                onChoose={(days) => onChange({ periodDays: days })}
              />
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
  period: { marginTop: Spacing.md, marginBottom: Spacing.sm },
  separator: { height: StyleSheet.hairlineWidth, marginVertical: Spacing.md },
});
