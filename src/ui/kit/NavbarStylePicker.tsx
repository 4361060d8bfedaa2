/*
 * Offers the navigation bar styles as radio buttons, each with a small drawing of the bar. The
 * theme holds the choice: a press calls its setter, and the new value comes back through the hook
 * and moves the selected border. The drawings use the bar's current background and derive their
 * other colours from it, so they stay readable on light and dark bars.
 */
import { Pressable, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { getContrastTextColor } from '@/ui/accents';
import { type NavbarStyleId, NavbarStyleOptions } from '@/ui/appearance';
import { useTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, Radius, Spacing } from '@/ui/tokens';

export function NavbarStylePicker() {
  const { colors, nav, navbarStyle, setNavbarStyle } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: colors.g1 }]} accessibilityRole="radiogroup">
      {NavbarStyleOptions.map(({ id, label }) => {
        // Exactly one option is marked as long as the stored style is among the options; the
        // border, the label's colour and the spoken state all follow from this.
        const selected = id === navbarStyle;
        return (
          <Pressable
            key={id}
            onPress={() => setNavbarStyle(id)}
            accessibilityRole="radio"
            accessibilityLabel={label}
            aria-checked={selected}
            style={[styles.option, selected && { borderColor: colors.accent }]}
          >
            <NavbarPreview id={id} background={nav.navBg} />
            <Text style={[styles.label, { color: selected ? colors.text : colors.sub }]}>
              {label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * Draws three sample tabs, of which the middle one is active and carries the mark of the style
 * `id`.
 */
function NavbarPreview({ id, background }: { id: NavbarStyleId; background: string }) {
  // White as the contrasting text colour means a dark background. The comparison is exact, so it
  // relies on the helper returning this value in capital letters.
  const isDark = getContrastTextColor(background) === '#FFFFFF';
  const foreground = isDark ? '#ffffff' : '#000000';
  const fill = isDark ? 'rgba(255,255,255,0.25)' : 'rgba(0,0,0,0.12)';
  // The `Record` type demands a mark for each style: a new `NavbarStyleId` won't compile until it
  // is drawn here.
  const marks: Record<NavbarStyleId, ViewStyle> = {
    pill: { borderRadius: 20, backgroundColor: fill },
    underline: { borderBottomWidth: 2, borderBottomColor: foreground },
    glass: {
      borderRadius: 8,
      backgroundColor: fill,
      borderWidth: 1,
      borderColor: isDark ? 'rgba(255,255,255,0.15)' : 'rgba(0,0,0,0.08)',
    },
  };
  // The inactive samples are the foreground colour made fainter, 0.4 of white or 0.3 of black, so
  // that the active one stands out in each style.
  const inactive = { color: isDark ? 'rgba(255,255,255,0.4)' : 'rgba(0,0,0,0.3)' };
  return (
    <View style={[styles.bar, { backgroundColor: background }]}>
      <Text style={[styles.sample, inactive]}>Аб</Text>
      <View style={[styles.mark, marks[id]]}>
        <Text style={[styles.sample, styles.activeSample, { color: foreground }]}>Аб</Text>
      </View>
      <Text style={[styles.sample, inactive]}>Аб</Text>
    </View>
  );
}

/**
 * An option always has its border of 2, transparent until selected. Without it the content would
 * shift whenever the choice changes.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    justifyContent: 'space-evenly',
    borderRadius: Radius.card,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.md,
    padding: Spacing.md,
  },
  option: {
    alignItems: 'center',
    gap: Spacing.sm,
    padding: Spacing.xs,
    paddingBottom: Spacing.sm,
    borderRadius: Radius.md,
    borderWidth: 2,
    borderColor: 'transparent',
  },
  label: { fontSize: FontSize.sm },
  bar: {
    width: 90,
    minHeight: 40,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: Spacing.sm,
    borderRadius: Radius.sm,
  },
  mark: { paddingHorizontal: 6, paddingVertical: 3 },
  sample: { fontSize: FontSize.sm, fontFamily: FontFamily.regular },
  activeSample: { fontFamily: FontFamily.semibold },
});
