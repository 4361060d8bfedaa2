import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { readPosition } from '@/platform/position';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { toast } from '@/ui/toast';
import { Spacing } from '@/ui/tokens';
import { useMounted } from '@/ui/useMounted';
import type { PostEditor } from './usePostEditor';

const rounded = (degrees: number) => Number(degrees.toFixed(6));

/** The place that VK shows with the post. */
export function PositionRow({ editor: { session, item } }: { editor: PostEditor }) {
  const { ink } = useAppTheme();
  const isMounted = useMounted();
  const [isReading, setIsReading] = useState(false);
  const { geo_lat: latitude, geo_lng: longitude } = item;
  const isGiven = latitude !== null && longitude !== null;

  async function read() {
    setIsReading(true);
    try {
      const position = await readPosition();
      if (!isMounted.current) return;
      if (!position) {
        toast.info('Разрешите доступ к геолокации в настройках');
        return;
      }
      const patch = { geo_lat: rounded(position.latitude), geo_lng: rounded(position.longitude) };
      if (await session.change(patch)) {
        toast.success(`Геопозиция: ${patch.geo_lat}, ${patch.geo_lng}`);
      }
    } catch {
      toast.error('Не удалось определить местоположение');
    } finally {
      setIsReading(false);
    }
  }

  return (
    <View style={styles.row}>
      <AppPress onPress={() => void read()} disabled={isReading} style={styles.press}>
        <AppText tone="sub" style={styles.label}>
          Геопозиция
        </AppText>
        {isReading ? (
          <ActivityIndicator size="small" color={ink.accent} />
        ) : (
          <AppText tone={isGiven ? 'accent' : 'sub'} style={styles.value}>
            {isGiven ? `${latitude.toFixed(4)}, ${longitude.toFixed(4)}` : 'Тап для определения'}
          </AppText>
        )}
      </AppPress>
      {isGiven && (
        <AppPress
          onPress={() => void session.change({ geo_lat: null, geo_lng: null })}
          hitSlop={Spacing.md}
          accessibilityLabel="Убрать геопозицию"
        >
          <AppIcon icon={X} tone="err" />
        </AppPress>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md, minHeight: 48 },
  press: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: Spacing.md, minHeight: 44 },
  label: { flex: 1 },
  value: { fontVariant: ['tabular-nums'] },
});
