import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { hapticLight } from '@/platform/haptics';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  count: number | string;
  dotColor: string;
  collapsed: boolean;
  onToggle: () => void;
  accentBadge?: boolean;
  highlightBg?: string;
  /** Lies under its own copy at the top of the list. */
  isHidden?: boolean;
};

/** Opens and closes a section of the list. */
export function SectionHeader({
  title,
  count,
  dotColor,
  collapsed,
  onToggle,
  accentBadge = false,
  highlightBg,
  isHidden = false,
}: Props) {
  const { colors } = useAppTheme();
  const Chevron = collapsed ? ChevronRight : ChevronDown;
  return (
    // The highlight lets through what is below, and pinned to the top that is the list.
    <View aria-hidden={isHidden} style={{ backgroundColor: colors.bg }}>
      <Pressable
        onPress={() => {
          hapticLight();
          onToggle();
        }}
        accessibilityRole="header"
        accessibilityLabel={`${title}, ${count}`}
        aria-expanded={!collapsed}
        style={({ pressed }) => [
          styles.bar,
          { backgroundColor: highlightBg ?? colors.g1 },
          pressed && styles.pressed,
        ]}
      >
        <View style={[styles.dot, { backgroundColor: dotColor }]} />
        <Text numberOfLines={1} style={[styles.title, { color: colors.text }]}>
          {title}
        </Text>
        <View style={[styles.badge, { backgroundColor: accentBadge ? colors.accent : colors.g2 }]}>
          <Text style={[styles.count, { color: accentBadge ? colors.onAccent : colors.sub }]}>
            {count}
          </Text>
        </View>
        <Chevron size={18} strokeWidth={2} color={colors.sub} />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm + 2,
    minHeight: 48,
    marginHorizontal: Spacing.md,
    marginBottom: Spacing.sm,
    paddingHorizontal: Spacing.md + 2,
    borderRadius: Radius.card,
  },
  pressed: { opacity: 0.7 },
  dot: { width: 8, height: 8, borderRadius: Radius.full },
  title: { flex: 1, fontSize: FontSize.lg, fontWeight: '600' },
  badge: {
    minWidth: 24,
    paddingHorizontal: Spacing.sm,
    paddingVertical: 2,
    borderRadius: Radius.full,
    alignItems: 'center',
  },
  count: { fontSize: FontSize.sm, fontWeight: '700' },
});
