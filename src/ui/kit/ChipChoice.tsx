import { type ComponentRef, useRef } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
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
  const { width } = useWindowDimensions();
  const line = useRef<ComponentRef<typeof ScrollView>>(null);
  const toChip = ({ value, label }: Props<T>['options'][number]) => (
    <AppChip
      key={value}
      label={label}
      active={value === chosen}
      disabled={disabled}
      onPress={() => onChoose(value)}
    />
  );
  if (!inOneLine) return <View style={styles.chips}>{options.map(toChip)}</View>;
  return (
    <ScrollView
      ref={line}
      keyboardShouldPersistTaps="handled"
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.wide}
      contentContainerStyle={styles.line}
    >
      {options.map((option) => (
        <View
          key={option.value}
          // The chosen chip may begin outside the line. A part of the one before it stays in sight.
          onLayout={({ nativeEvent: { layout } }) => {
            if (option.value !== chosen || layout.x + layout.width < width - Spacing.xxxl) return;
            line.current?.scrollTo({ x: layout.x - Spacing.xxxl, animated: false });
          }}
        >
          {toChip(option)}
        </View>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  wide: { marginHorizontal: -Layout.horizontalPadding },
  line: { gap: Spacing.sm, paddingHorizontal: Layout.horizontalPadding },
});
