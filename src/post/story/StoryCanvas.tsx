import { Image } from 'expo-image';
import { ActivityIndicator, StyleSheet, useWindowDimensions, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Radius, Spacing } from '@/ui/tokens';

type Props = {
  imageBase64: string | null;
  loading: boolean;
  /** The text of the link button; empty without a button. */
  linkLabel: string;
  errorText: string | null;
  onPress: () => void;
};

const SHAPE = 9 / 16;

export const pictureAddress = (base64: string) => `data:image/jpeg;base64,${base64}`;

/** The preview of a story, with the areas that VK's own controls cover. */
export function StoryCanvas({ imageBase64, loading, linkLabel, errorText, onPress }: Props) {
  const { colors } = useAppTheme();
  const window = useWindowDimensions();
  const height = Math.min(window.height / 2, (window.width - 2 * Layout.horizontalPadding) / SHAPE);
  const shade = { backgroundColor: `${colors.g2}99` };
  return (
    <AppPress
      onPress={onPress}
      disabled={!imageBase64}
      ownLook
      accessibilityLabel="Превью истории"
      style={[styles.frame, { height, width: height * SHAPE, backgroundColor: colors.g2 }]}
    >
      {imageBase64 && (
        <Image
          source={pictureAddress(imageBase64)}
          contentFit="contain"
          style={StyleSheet.absoluteFill}
        />
      )}
      <View style={[styles.top, shade]}>
        <AppText variant="tiny" tone="sub" numberOfLines={1} maxFontSizeMultiplier={1.2}>
          Здесь будет интерфейс VK
        </AppText>
      </View>
      <View style={[styles.bottom, shade]}>
        {linkLabel ? (
          <View style={styles.pill}>
            <AppText
              variant="note"
              weight="semibold"
              numberOfLines={1}
              maxFontSizeMultiplier={1.2}
              style={styles.pillText}
            >
              {linkLabel}
            </AppText>
          </View>
        ) : null}
      </View>
      {!imageBase64 && errorText && (
        <AppText tone="sub" style={styles.error}>
          {errorText}
        </AppText>
      )}
      {loading && (
        <ActivityIndicator
          size="small"
          color={colors.accent}
          accessibilityLabel="Превью обновляется"
          style={styles.spinner}
        />
      )}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  frame: { alignSelf: 'center', borderRadius: Radius.card, overflow: 'hidden' },
  top: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: `${(75 / 960) * 100}%`,
    alignItems: 'center',
    justifyContent: 'center',
  },
  bottom: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    right: 0,
    height: `${(100 / 960) * 100}%`,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pill: {
    maxWidth: '90%',
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.xs,
    borderRadius: Radius.full,
    backgroundColor: '#FFFFFF',
  },
  pillText: { color: '#1F1F1F' },
  error: { padding: Spacing.lg, textAlign: 'center' },
  spinner: { position: 'absolute', top: Spacing.sm, right: Spacing.sm },
});
