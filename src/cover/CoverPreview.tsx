import { Image } from 'expo-image';
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useStore } from 'zustand';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { isObject } from '@/records/recordReader';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Radius, Spacing } from '@/ui/tokens';
import { type CoverDesign, hasContent } from './coverDesign';
import type { CoverForm } from './useCoverForm';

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

const PAUSE_MS = 600;

type Preview = { image?: string; isLoading?: boolean; error?: string };

/** The cover as the service draws it, updated when the user pauses. */
function useCoverPreview(group_id: string, design: CoverDesign) {
  const [preview, setPreview] = useState<Preview>({});
  const [attempt, setAttempt] = useState(0);
  const latestRequest = useRef(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt sends the same design again.
  useEffect(() => {
    if (!hasContent(design)) {
      // A reply on its way would show the old design again.
      latestRequest.current++;
      setPreview({});
      return;
    }
    const timer = setTimeout(() => {
      const request = ++latestRequest.current;
      const update = (change: Preview) => {
        if (request === latestRequest.current) setPreview(({ image }) => ({ image, ...change }));
      };
      update({ isLoading: true });
      api
        .post('/vk/cover/preview', { group_id, ...design })
        .then(({ data }) => update({ image: validateReply(data, readImage) }))
        .catch((error) => update({ error: extractErrorMessage(error) }));
    }, PAUSE_MS);
    return () => clearTimeout(timer);
  }, [group_id, design, attempt]);

  return { ...preview, retry: () => setAttempt(attempt + 1) };
}

function readImage(data: unknown): string | undefined {
  return isObject(data) && typeof data.image_b64 === 'string' && data.image_b64
    ? `data:image/jpeg;base64,${data.image_b64}`
    : undefined;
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
