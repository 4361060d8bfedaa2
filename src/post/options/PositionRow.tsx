import X from 'lucide-react-native/icons/x';
import { useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { getGeolocation, type Position } from '@/platform/geolocation';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useMounted } from '@/ui/useMounted';

const rounded = (degrees: number) => Number(degrees.toFixed(6));

type Props = {
  latitude: number | null;
  longitude: number | null;
  /** Tells the user that it is done. */
  onChange: (position: Position | null) => void;
};

/** The place that VK shows with the post. */
export function PositionRow({ latitude, longitude, onChange }: Props) {
  const { colors, ink } = useAppTheme();
  const isMounted = useMounted();
  const [isReading, setIsReading] = useState(false);
  /** What the user did last; a position found after he has cleared it is wanted no longer. */
  const wish = useRef(0);
  const isGiven = latitude !== null && longitude !== null;

  async function read() {
    const own = ++wish.current;
    const isWanted = () => isMounted.current && wish.current === own;
    setIsReading(true);
    try {
      const found = await getGeolocation();
      if (!isWanted()) return;
      if (found) {
        onChange({ latitude: rounded(found.latitude), longitude: rounded(found.longitude) });
      } else toast.info('Разрешите доступ к геолокации в настройках');
    } catch {
      if (isWanted()) toast.error('Не удалось определить местоположение');
    } finally {
      if (wish.current === own) setIsReading(false);
    }
  }

  function clear() {
    wish.current += 1;
    setIsReading(false);
    onChange(null);
  }

  return (
    <View style={[styles.row, { borderBottomColor: colors.sep }]}>
      <AppPress onPress={() => void read()} disabled={isReading} ownLook style={styles.press}>
        <AppText tone="sub">Геопозиция</AppText>
        {isReading ? (
          <ActivityIndicator size="small" color={ink.accent} />
        ) : (
          <AppText tone={isGiven ? 'accent' : 'sub'} style={styles.value}>
            {isGiven ? `${latitude.toFixed(4)}, ${longitude.toFixed(4)}` : 'Тап для определения'}
          </AppText>
        )}
      </AppPress>
      {(isGiven || isReading) && (
        <IconButton icon={X} size="sm" tone="sub" label="Убрать геопозицию" onPress={clear} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  press: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'space-between',
    columnGap: Spacing.md,
    minHeight: 48,
    paddingVertical: Spacing.sm,
  },
  value: { fontVariant: ['tabular-nums'] },
});
