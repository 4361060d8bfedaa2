import { StyleSheet, View } from 'react-native';
import { AppChip } from '@/ui/kit/AppChip';
import { Spacing } from '@/ui/tokens';

type Props<T> = {
  options: readonly { value: T; label: string }[];
  chosen: string | number | null;
  onChoose: (value: T) => void;
  disabled?: boolean;
};

/** One of a few: `<ChipChoice options={[{ value: 7, label: 'Неделя' }]} chosen={days} onChoose={setDays} />`. */
export function ChipChoice<T extends string | number | null>({
  options,
  chosen,
  onChoose,
  disabled,
}: Props<T>) {
  return (
    <View style={styles.chips}>
      {options.map(({ value, label }) => (
        <AppChip
          key={value}
          label={label}
          active={value === chosen}
          disabled={disabled}
          onPress={() => onChoose(value)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
});
