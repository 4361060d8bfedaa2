import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { StyleSheet, View } from 'react-native';
import { Labelled } from '@/ui/form/Labelled';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { Spacing } from '@/ui/tokens';
import type { Cycles } from './usePinWrites';

type Option = { value: number; label: string };

const REPUBLISH_CYCLE_OPTIONS: Option[] = [
  { value: 0, label: 'Выкл' },
  { value: 30, label: '30 мин' },
  { value: 60, label: '1 час' },
  { value: 180, label: '3 часа' },
  { value: 360, label: '6 часов' },
  { value: 720, label: '12 часов' },
  { value: 1440, label: '24 часа' },
  { value: 2760, label: '46 часов' },
];

const VARIABLE_REFRESH_OPTIONS: Option[] = [
  { value: 1, label: '1 мин' },
  { value: 5, label: '5 мин' },
  { value: 10, label: '10 мин' },
  { value: 30, label: '30 мин' },
  { value: 60, label: '1 час' },
];

type Props = {
  cycles: Cycles;
  disabled: boolean;
  onChange: (change: Partial<Cycles>) => void;
};

/** Sets how often the server republishes the pinned post and updates its variables in between. */
export function PinCycles({ cycles, disabled, onChange }: Props) {
  const { republish_cycle_minutes, interval_minutes } = cycles;
  return (
    <View style={styles.block}>
      <View style={styles.title}>
        <AppIcon icon={RefreshCw} size="sm" tone="sub" />
        <AppText weight="semibold">Авто-обновление</AppText>
      </View>
      <Labelled label="Цикл пересоздания">
        <ChipChoice
          inOneLine
          options={REPUBLISH_CYCLE_OPTIONS}
          chosen={republish_cycle_minutes}
          disabled={disabled}
          onChoose={(minutes) => onChange({ republish_cycle_minutes: minutes })}
        />
      </Labelled>
      {republish_cycle_minutes > 0 && (
        <>
          <Labelled label="Обновление переменных">
            <ChipChoice
              inOneLine
              options={VARIABLE_REFRESH_OPTIONS}
              chosen={interval_minutes}
              disabled={disabled}
              onChoose={(minutes) => onChange({ interval_minutes: minutes })}
            />
          </Labelled>
          <AppText variant="note" tone="sub">
            Тихое редактирование между пересозданиями
          </AppText>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: Spacing.sm },
  title: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
});
