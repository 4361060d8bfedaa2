import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useBackPress } from '@/ui/layout/useBackPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, IconSize, IconStroke, Spacing } from '@/ui/tokens';

type Props = { title: string; onBack?: () => void };

/** Holds the place of a screen that is still to come. */
export function ComingScreen({ title, onBack }: Props) {
  const { colors } = useAppTheme();
  const { top } = useScreenInsets();
  useBackPress(onBack);

  return (
    <View style={styles.screen}>
      {onBack && (
        <Pressable
          onPress={onBack}
          accessibilityRole="button"
          accessibilityLabel="Назад"
          style={[styles.back, { top }]}
        >
          <ArrowLeft size={IconSize.md} strokeWidth={IconStroke} color={colors.text} />
        </Pressable>
      )}
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        {title}
      </Text>
      <Text style={[styles.note, { color: colors.sub }]}>Этот экран ещё в работе</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: Spacing.lg },
  back: { position: 'absolute', left: 0, padding: Spacing.lg },
  title: { fontFamily: FontFamily.semibold, fontSize: FontSize.xxl, textAlign: 'center' },
  note: { marginTop: Spacing.sm, fontSize: FontSize.body },
});
