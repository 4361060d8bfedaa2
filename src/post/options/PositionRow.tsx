/*
 * Shows the coordinates of a post and lets the user look them up or remove them. It keeps no
 * state: the coordinates come from `post`, and the progress and both actions from `search`. A
 * press on the row starts the search, and a spinner takes the place of the value until it ends.
 */
import X from 'lucide-react-native/icons/x';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import type { PositionSearch, PostPosition } from './usePosition';

type Props = { post: PostPosition; search: PositionSearch };

/** The geolocation that VK shows with the post. */
export function PositionRow({ post: { geo_lat, geo_lng }, search }: Props) {
  const { colors, ink } = useAppTheme();
  // During a search the row can't be pressed again, but the button that calls `clear` is there
  // even if no position has been set yet.
  const { isLocating, locate, clear } = search;
  // Compared with null because 0 is a valid latitude and longitude; a check for truthiness would
  // drop places on the equator. Both must be given before either is formatted, for example
  // 55.75583 as "55.7558".
  const isGiven = geo_lat !== null && geo_lng !== null;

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

/**
 * The row may wrap, so that long coordinates move below the label on a narrow screen; the minimum
 * height keeps it easy to press.
 */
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
