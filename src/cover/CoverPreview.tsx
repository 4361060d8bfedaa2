import { Image } from 'expo-image';
import { ActivityIndicator, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useStore } from 'zustand';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Radius, Spacing } from '@/ui/tokens';
import { hasContent } from './coverDesign';
import type { CoverForm } from './useCoverForm';
import { useCoverPreview } from './useCoverPreview';

const RATIO = 2.5;
/** On a phone held sideways the editor needs some room too. */
const MAX_SHARE = 0.35;

type Props = { groupId: string; form: CoverForm };

/** The cover as it will look. */
export function CoverPreview({ groupId, form }: Props) {
  const window = useWindowDimensions();
  const { colors, ink } = useAppTheme();
  const design = useStore(form.store);
  const { image, isLoading, error, retry } = useCoverPreview(groupId, design);
  const width = Math.min(
    window.width - 2 * Layout.horizontalPadding,
    window.height * MAX_SHARE * RATIO,
  );
  const hint = hasContent(design) ? 'Загрузка...' : 'Введите текст для превью';
  return (
    <View style={styles.area}>
      <View style={[styles.frame, { width, backgroundColor: colors.g1 }]}>
        {image ? (
          <Image
            source={image}
            // Each one is shown only once.
            cachePolicy="none"
            contentFit="contain"
            accessibilityRole="image"
            accessibilityLabel={error ? 'Прежний вид обложки' : 'Вид обложки'}
            style={[StyleSheet.absoluteFill, error !== undefined && styles.old]}
          />
        ) : (
          !error && <AppText tone="sub">{hint}</AppText>
        )}
        {image && isLoading && (
          <ActivityIndicator size="small" color={ink.accent} style={styles.corner} />
        )}
      </View>
      {error && (
        <View style={styles.problem} aria-live="polite">
          <AppText variant="note" tone="err" style={styles.text}>
            {image ? `Это прежний вид: новый не загрузился. ${error}` : error}
          </AppText>
          <AppLink title="Повторить" variant="note" onPress={retry} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  area: { alignItems: 'center', gap: Spacing.xs, paddingBottom: Spacing.sm },
  frame: {
    aspectRatio: RATIO,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: Radius.md,
    overflow: 'hidden',
  },
  old: { opacity: 0.4 },
  corner: { position: 'absolute', top: Spacing.sm, right: Spacing.sm },
  problem: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    paddingHorizontal: Layout.horizontalPadding,
  },
  text: { flex: 1 },
});
