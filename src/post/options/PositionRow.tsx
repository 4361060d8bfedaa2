import X from 'lucide-react-native/icons/x';
import { useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { getGeolocation } from '@/platform/geolocation';
import type { GarageItem } from '@/records/posts/garage';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useMounted } from '@/ui/useMounted';

const roundDegrees = (degrees: number) => Number(degrees.toFixed(6));

export type PostPosition = Pick<GarageItem, 'geo_lat' | 'geo_lng'>;

type Props = {
  post: PostPosition;
  /** Also shows the user that it is done. */
  onChange: (position: PostPosition) => void;
};

/** The geolocation that VK shows with the post. */
export function PositionRow({ post: { geo_lat, geo_lng }, onChange }: Props) {
  const { colors, ink } = useAppTheme();
  const isMounted = useMounted();
  const [isLocating, setIsLocating] = useState(false);
  /** Raised by every press, so that a position found after the user has cleared it is dropped. */
  const lastRequest = useRef(0);
  const isGiven = geo_lat !== null && geo_lng !== null;

  async function locate() {
    const own = ++lastRequest.current;
    const isLatest = () => isMounted.current && lastRequest.current === own;
    setIsLocating(true);
    try {
      const found = await getGeolocation();
      if (!isLatest()) return;
      if (found) {
        onChange({
          geo_lat: roundDegrees(found.latitude),
          geo_lng: roundDegrees(found.longitude),
        });
      } else toast.info('Разрешите доступ к геолокации в настройках');
    } catch {
      if (isLatest()) toast.error('Не удалось определить местоположение');
    } finally {
      if (lastRequest.current === own) setIsLocating(false);
    }
  }

  function clear() {
    lastRequest.current += 1;
    setIsLocating(false);
    onChange({ geo_lat: null, geo_lng: null });
  }

  return (
    <View style={[styles.block, { borderBottomColor: colors.sep }]}>
      <View style={styles.row}>
        <AppPress onPress={() => void locate()} disabled={isLocating} ownLook style={styles.press}>
          <AppText tone="sub">Геопозиция</AppText>
          {isLocating ? (
            <ActivityIndicator size="small" color={ink.accent} />
          ) : (
            <AppText tone={isGiven ? 'accent' : 'sub'} style={styles.value}>
              {isGiven ? `${geo_lat.toFixed(4)}, ${geo_lng.toFixed(4)}` : 'Тап для определения'}
            </AppText>
          )}
        </AppPress>
        {(isGiven || isLocating) && (
          <IconButton icon={X} size="sm" tone="sub" label="Убрать геопозицию" onPress={clear} />
        )}
      </View>
      {isGiven && (
        <AppText variant="note" tone="sub" style={styles.note}>
          Читатели увидят это место на карте
        </AppText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { borderBottomWidth: StyleSheet.hairlineWidth },
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 48 },
  note: { paddingBottom: Spacing.sm },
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
