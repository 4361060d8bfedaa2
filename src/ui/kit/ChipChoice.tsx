import { ScrollView, StyleSheet, View } from 'react-native';
import { AppChip } from '@/ui/kit/AppChip';
import { Layout, Spacing } from '@/ui/tokens';

type Props<T> = {
  options: readonly { value: T; label: string }[];
  chosen: string | number | null;
  onChoose: (value: T) => void;
  disabled?: boolean;
  /** For many options: one line that scrolls horizontally across the whole width of the screen. */
  inOneLine?: boolean;
};

/** Radio buttons as chips: `<ChipChoice options={[{ value: 7, label: 'Неделя' }]} chosen={days} onChoose={setDays} />`. */
export function ChipChoice<T extends string | number | null>({
  options,
  chosen,
  onChoose,
  disabled,
  inOneLine = false,
}: Props<T>) {
  const chips = options.map(({ value, label }) => (
    <AppChip
      key={value}
      label={label}
      active={value === chosen}
      disabled={disabled}
      onPress={() => onChoose(value)}
    />
  ));
  if (!inOneLine) return <View style={styles.chips}>{chips}</View>;
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.wide}
      contentContainerStyle={styles.line}
    >
      {chips}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  wide: { marginHorizontal: -Layout.horizontalPadding },
  line: { gap: Spacing.sm, paddingHorizontal: Layout.horizontalPadding },
});
