/*
 * Lets the user choose the style of the navigation bar from small drawings of it. The picker reads
 * the current style and the bar's background from the theme and writes the choice back there. Each
 * option passes its id to NavbarPreview, which draws three samples of text and marks the middle
 * one in that style, as the bar would mark its active tab.
 */
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { type NavbarStyleId, NavbarStyleOptions } from '@/ui/appearance';
import { getContrastTextColor } from '@/ui/colors/accents';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

export function NavbarStylePicker() {
  const { colors, nav, navbarStyle, setNavbarStyle } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: colors.g1 }]} accessibilityRole="radiogroup">
      {NavbarStyleOptions.map(({ id, label }) => {
        // The drawings share the theme's real bar background, so they differ only in how the
        // middle sample is marked.
        const selected = id === navbarStyle;
        return (
          <AppPress
            key={id}
            onPress={() => setNavbarStyle(id)}
            accessibilityRole="radio"
            accessibilityLabel={label}
            aria-checked={selected}
            style={[styles.option, selected && { borderColor: colors.accent }]}
          >
            <NavbarPreview id={id} background={nav.navBg} />
            <AppText variant="note" tone={selected ? 'text' : 'sub'}>
              {label}
            </AppText>
          </AppPress>
        );
      })}
    </View>
  );
}

/** A drawing of the bar: its letters ignore the system's font size. */
function NavbarPreview({ id, background }: { id: NavbarStyleId; background: string }) {
  // The function picks the text colour that reads well on the background, so white means a dark
  // bar. The comparison is exact, letter case included: any other result is treated as a light
  // bar.
  const isDark = getContrastTextColor(background) === '#FFFFFF';
  const foreground = isDark ? '#ffffff' : '#000000';
  const fill = isDark ? 'rgba(255,255,255,0.25)' : 'rgba(0,0,0,0.12)';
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
  // The outer samples use the same black or white as the middle one but partly transparent, which
  // keeps them fainter on either background.
  const inactive = { color: isDark ? 'rgba(255,255,255,0.4)' : 'rgba(0,0,0,0.3)' };
  return (
    <View style={[styles.bar, { backgroundColor: background }]}>
      <AppText variant="note" allowFontScaling={false} style={inactive}>
        Аб
      </AppText>
      <View style={[styles.mark, marks[id]]}>
        <AppText
          variant="note"
          weight="semibold"
          allowFontScaling={false}
          style={{ color: foreground }}
        >
          Аб
        </AppText>
      </View>
      <AppText variant="note" allowFontScaling={false} style={inactive}>
        Аб
      </AppText>
    </View>
  );
}

/**
 * Each option has a transparent border from the start, so that selecting it changes a colour and
 * not the layout.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-evenly',
    borderRadius: Radius.card,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.md,
    paddingVertical: Spacing.md,
    // All three stand side by side on a phone 360 wide.
    paddingHorizontal: Spacing.sm,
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
});
