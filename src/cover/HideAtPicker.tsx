import Clock from 'lucide-react-native/icons/clock';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { serviceNow } from '@/records/serviceClock';
import { formatDate } from '@/ui/format/formatDate';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { StableDateTimePicker } from '@/ui/StableDateTimePicker';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';

type Props = {
  /** In UTC; null for a text that stays. */
  hideAt: string | null;
  onChange: (hideAt: string | null) => void;
};

/** Sets the moment from which a text is hidden: asks for the day, and then for the time. */
export function HideAtPicker({ hideAt, onChange }: Props) {
  const now = useNow();
  const [picking, setPicking] = useState<{ mode: 'date' | 'time'; value: Date }>();
  const open = () =>
    setPicking({ mode: 'date', value: hideAt ? new Date(hideAt) : getNextFullHour() });

  function pick(chosen: Date | undefined) {
    setPicking(undefined);
    if (!chosen || !picking) return;
    // Each dialog changes its own half of the moment.
    if (picking.mode === 'date') setPicking({ mode: 'time', value: chosen });
    else onChange(chosen.toISOString());
  }

  return (
    <>
      <View style={styles.row}>
        <AppIcon icon={Clock} />
        <AppText variant="row">Скрыть</AppText>
        <View style={styles.value}>
          <AppLink
            title={hideAt ? formatDate(hideAt, 'dd.MM HH:mm', now) : 'Установить'}
            accessibilityHint="Выбрать, когда скрыть текст"
            onPress={open}
            style={styles.moment}
          />
          {hideAt && <IconButton icon={X} label="Не скрывать" onPress={() => onChange(null)} />}
        </View>
      </View>
      {picking && (
        <StableDateTimePicker
          key={picking.mode}
          value={picking.value}
          mode={picking.mode}
          is24Hour
          minimumDate={picking.mode === 'date' ? now : undefined}
          onChange={(_event, chosen) => pick(chosen)}
        />
      )}
    </>
  );
}

function getNextFullHour(): Date {
  const next = new Date(serviceNow() + 3_600_000);
  next.setMinutes(0, 0, 0);
  return next;
}

const styles = StyleSheet.create({
  moment: { alignSelf: 'center' },
  // With large letters the time wraps onto a line of its own.
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: Spacing.md,
    minHeight: 48,
  },
  value: { marginLeft: 'auto', flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
});
