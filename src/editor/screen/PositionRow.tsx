import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { readPosition } from '@/platform/position';
import { useAppTheme } from '@/ui/ThemeProvider';
import { toast } from '@/ui/toast';
import { FontSize, IconSize, IconStroke, Spacing } from '@/ui/tokens';
import { useMounted } from '@/ui/useMounted';
import type { PostEditor } from './usePostEditor';

const rounded = (degrees: number) => Number(degrees.toFixed(6));

/** The place that VK shows with the post. */
export function PositionRow({ editor: { session, item } }: { editor: PostEditor }) {
  const { colors } = useAppTheme();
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
      <Pressable
        onPress={() => void read()}
        disabled={isReading}
        accessibilityRole="button"
        style={({ pressed }) => [styles.press, pressed && styles.pressed]}
      >
        <Text style={[styles.label, { color: colors.sub }]}>Геопозиция</Text>
        {isReading ? (
          <ActivityIndicator size="small" color={colors.accent} />
        ) : (
          <Text style={[styles.value, { color: isGiven ? colors.accent : colors.sub }]}>
            {isGiven ? `${latitude.toFixed(4)}, ${longitude.toFixed(4)}` : 'Тап для определения'}
          </Text>
        )}
      </Pressable>
      {isGiven && (
        <Pressable
          onPress={() => void session.change({ geo_lat: null, geo_lng: null })}
          hitSlop={Spacing.md}
          accessibilityRole="button"
          accessibilityLabel="Убрать геопозицию"
        >
          <X size={IconSize.sm} strokeWidth={IconStroke} color={colors.err} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md, minHeight: 48 },
  press: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: Spacing.md, minHeight: 44 },
  pressed: { opacity: 0.7 },
  label: { flex: 1, fontSize: FontSize.body },
  value: { fontSize: FontSize.body, fontVariant: ['tabular-nums'] },
});
