import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { StatusBadge } from '@/ui/kit/StatusBadge';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, IconSize, IconStroke, Spacing } from '@/ui/tokens';
import type { PostEditor } from './usePostEditor';

type Props = { editor: PostEditor; onBack: () => void };

export function EditorHeader({ editor: { item, isSent }, onBack }: Props) {
  const { colors } = useAppTheme();
  const { top } = useScreenInsets();
  return (
    <View style={[styles.bar, { paddingTop: top }]}>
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
      <View style={styles.status}>
        <StatusBadge status={item.status} label={isSent ? item.sent_to.join(', ') : undefined} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: Spacing.md,
    minHeight: 48,
    paddingHorizontal: Spacing.lg,
  },
  back: { flexDirection: 'row', alignItems: 'center', minHeight: 44, marginLeft: -Spacing.sm },
  pressed: { opacity: 0.7 },
  backText: { fontSize: FontSize.lg },
  status: { flexShrink: 1 },
});
