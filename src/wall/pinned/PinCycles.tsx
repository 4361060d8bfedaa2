import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { ScrollView, StyleSheet, View } from 'react-native';
import { AppChip } from '@/ui/kit/AppChip';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { Layout, Spacing } from '@/ui/tokens';
import type { Cycles } from './usePinWrites';

type Option = readonly [minutes: number, label: string];

const REPUBLISH_CYCLE_OPTIONS: Option[] = [
  [0, 'Выкл'],
  [30, '30 мин'],
  [60, '1 час'],
  [180, '3 часа'],
  [360, '6 часов'],
  [720, '12 часов'],
  [1440, '24 часа'],
  [2760, '46 часов'],
];

const VARIABLE_REFRESH_OPTIONS: Option[] = [
  [1, '1 мин'],
  [5, '5 мин'],
  [10, '10 мин'],
  [30, '30 мин'],
  [60, '1 час'],
];

type Props = {
  cycles: Cycles;
  disabled: boolean;
  onChange: (change: Partial<Cycles>) => void;
};

/** How often the service publishes the pin anew, and its variables in between. */
export function PinCycles({ cycles, disabled, onChange }: Props) {
  const { republish_cycle_minutes, interval_minutes } = cycles;
  return (
    <View style={styles.block}>
      <View style={styles.title}>
        <AppIcon icon={RefreshCw} size="sm" tone="sub" />
        <AppText weight="semibold">Авто-обновление</AppText>
      </View>
      <AppText tone="sub">Цикл пересоздания</AppText>
      <Options
        options={REPUBLISH_CYCLE_OPTIONS}
        chosen={republish_cycle_minutes}
        disabled={disabled}
        onChoose={(minutes) => onChange({ republish_cycle_minutes: minutes })}
      />
      {republish_cycle_minutes > 0 && (
        <>
          <AppText tone="sub">Обновление переменных</AppText>
          <Options
            options={VARIABLE_REFRESH_OPTIONS}
            chosen={interval_minutes}
            disabled={disabled}
            onChoose={(minutes) => onChange({ interval_minutes: minutes })}
          />
          <AppText variant="note" tone="sub">
            Тихое редактирование между пересозданиями
          </AppText>
        </>
      )}
    </View>
  );
}

type OptionsProps = {
  options: Option[];
  chosen: number;
  disabled: boolean;
  onChoose: (minutes: number) => void;
};

function Options({ options, chosen, disabled, onChoose }: OptionsProps) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.wide}
      contentContainerStyle={styles.chips}
    >
      {options.map(([minutes, label]) => (
        <AppChip
          key={minutes}
          label={label}
          active={minutes === chosen}
          disabled={disabled}
          onPress={() => minutes !== chosen && onChoose(minutes)}
        />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  block: { gap: Spacing.sm },
  title: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  wide: { marginHorizontal: -Layout.horizontalPadding },
  chips: { gap: Spacing.sm, paddingHorizontal: Layout.horizontalPadding },
});
