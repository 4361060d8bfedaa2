import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { LastPostLabel } from '@/garage/tab/header/LastPostLabel';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, IconSize, IconStroke, Spacing } from '@/ui/tokens';
import type { Composer } from '../draft/createComposer';
import { useComposerEnv } from './useComposerEnv';
import { useTarget } from './useTarget';

type Props = { composer: Composer; onBack?: () => void };

export function ComposerHeader({ composer, onBack }: Props) {
  const { colors } = useAppTheme();
  const { top } = useScreenInsets();
  const { target } = useTarget(composer);
  const { showLastPostIndicator } = useComposerEnv();
  return (
    <View style={[styles.bar, { paddingTop: top }]}>
      {onBack && (
        <Pressable
          onPress={onBack}
          hitSlop={Spacing.sm}
          accessibilityRole="button"
          accessibilityLabel="Назад"
          style={({ pressed }) => [styles.back, pressed && styles.pressed]}
        >
          <ChevronLeft size={IconSize.md} strokeWidth={IconStroke} color={colors.accent} />
          <Text style={[styles.backText, { color: colors.accent }]}>Назад</Text>
        </Pressable>
      )}
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        Креатив
      </Text>
      <LastPostLabel groupId={target?.group_id ?? null} enabled={showLastPostIndicator} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 48,
    paddingHorizontal: Spacing.lg,
  },
  back: { flexDirection: 'row', alignItems: 'center', minHeight: 44, marginLeft: -Spacing.sm },
  pressed: { opacity: 0.7 },
  backText: { fontSize: FontSize.lg },
  title: { flex: 1, fontFamily: FontFamily.semibold, fontSize: FontSize.xxl },
});
