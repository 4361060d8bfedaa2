import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { Spacing } from '@/ui/tokens';
import { type Sensor, useSyncNarodmon } from '@/variables/narodmon';

type Props = {
  sensors: readonly Sensor[];
  /** The devices are saved: the service synchronises those that it knows. */
  isReady: boolean;
};

/** The sensors that a search has found, until the page is closed. */
export function FoundSensors({ sensors, isReady }: Props) {
  const sync = useSyncNarodmon();
  if (sensors.length === 0) return null;
  return (
    <View>
      <SectionLabel>Найденные датчики</SectionLabel>
      <AppGroup>
        {sensors.map(({ id, name, type, value, unit }) => (
          <AppRow
            key={id}
            title={name || `Sensor ${id}`}
            subtitle={`ID: ${id} | Тип: ${type}`}
            right={<AppText tone="accent">{value === null ? '—' : `${value}${unit}`}</AppText>}
          />
        ))}
      </AppGroup>
      <View style={styles.action}>
        <AppButton
          title="Синхронизировать"
          variant="secondary"
          loading={sync.isPending || !isReady}
          onPress={() => sync.mutate()}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ action: { marginHorizontal: Spacing.lg } });
