/*
 * Draws the bar above a section of the list: a coloured dot, the title, a count badge and a
 * chevron. The bar holds no state: `collapsed` comes from the parent, and a press only calls
 * `onToggle`, so nothing changes until the parent passes a new value. Screen readers get the title
 * and count as one label, with the expanded state beside it.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  /**
   * May be a ready-made string; it goes unchanged into both the badge and the spoken label.
   */
  count: number | string;
  dotColor: string;
  collapsed: boolean;
  onToggle: () => void;
  /**
   * Switches the badge's fill and its text tone together, since each tone is paired with its own
   * background.
   */
  accentBadge?: boolean;
  /**
   * Without it the bar takes the plain `colors.g1`.
   */
  highlightBg?: string;
  /** Hidden from screen readers: its sticky copy covers it. */
  isHidden?: boolean;
};

/** Expands and collapses a section of the list. */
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
  const { colors, fills } = useAppTheme();
  // The chevron shows the present state, not what a press will do: right when collapsed, down when
  // open.
  const Chevron = collapsed ? ChevronRight : ChevronDown;
  return (
    // The highlight is translucent: without this background the rows would show through a sticky header.
    <View aria-hidden={isHidden} style={{ backgroundColor: colors.bg }}>
      <AppPress
        onPress={onToggle}
        accessibilityRole="header"
        accessibilityLabel={`${title}, ${count}`}
        aria-expanded={!collapsed}
        style={[styles.bar, { backgroundColor: highlightBg ?? colors.g1 }]}
      >
        <View style={[styles.dot, { backgroundColor: dotColor }]} />
        <AppText variant="row" weight="semibold" numberOfLines={2} style={styles.title}>
          {title}
        </AppText>
        <View style={[styles.badge, { backgroundColor: accentBadge ? fills.accent : colors.g2 }]}>
          <AppText
            variant="note"
            weight="semibold"
            tone={accentBadge ? 'onAccent' : 'sub'}
            style={styles.count}
          >
            {count}
          </AppText>
        </View>
        <AppIcon icon={Chevron} />
      </AppPress>
    </View>
  );
}

/**
 * The title's `flex: 1` takes the free width and pushes the badge and chevron to the right edge;
 * `minHeight` lets a title of two lines make the bar taller.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 48,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.sm,
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.xs,
    borderRadius: Radius.card,
  },
  dot: { width: 8, height: 8, borderRadius: Radius.full },
  title: { flex: 1 },
  badge: {
    minWidth: 24,
    paddingHorizontal: Spacing.sm,
    paddingVertical: 2,
    borderRadius: Radius.full,
    alignItems: 'center',
  },
  // As in `CountPill`.
  count: { top: 0 },
});
