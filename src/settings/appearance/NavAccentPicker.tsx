/*
 * Shows the accent colours of the navigation as a wrapping row of labelled circles, of which one
 * is marked. The current id and its setter both come from the theme, so a press changes the theme
 * and the mark follows on the next render; nothing is kept here.
 */
import { StyleSheet, View } from 'react-native';
import { NavAccentColors } from '@/ui/colors/accents';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

export function NavAccentPicker() {
  const { colors, navAccentId, setNavAccent } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: colors.g1 }]} accessibilityRole="radiogroup">
      {NavAccentColors.map(({ id, label, color }) => {
        const selected = id === navAccentId;
        // An entry may come without a colour of its own. It is filled with the page background and
        // outlined, as the fill alone might not stand out from the card.
        const fill = color
          ? { backgroundColor: color }
          : { backgroundColor: colors.bg, borderWidth: 1, borderColor: colors.sep };
        // The ring takes up its place around every circle and only changes colour when selected,
        // so the entries don't shift: 36 for the circle, 3 of padding and 2 of border on both
        // sides make 46.
        return (
          <AppPress
            key={id}
            onPress={() => setNavAccent(id)}
            accessibilityRole="radio"
            accessibilityLabel={label}
            aria-checked={selected}
            style={styles.entry}
          >
            <View style={[styles.ring, selected && { borderColor: colors.accent }]}>
              <View style={[styles.circle, fill]}>
                {selected && (
                  <View
                    style={[
                      styles.dot,
                      { backgroundColor: colors.accent, borderColor: colors.onAccent },
                    ]}
                  />
                )}
              </View>
            </View>
            <AppText variant="tiny" tone={selected ? 'text' : 'sub'} numberOfLines={1}>
              {label}
            </AppText>
          </AppPress>
        );
      })}
    </View>
  );
}

/**
 * The radius of the circle and of the dot is half their width, so a change of size must change
 * both.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    rowGap: Spacing.md,
    borderRadius: Radius.card,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.md,
    paddingVertical: Spacing.lg,
    paddingHorizontal: Spacing.sm,
  },
  entry: {
    minWidth: 70,
    paddingHorizontal: Spacing.xs,
    alignItems: 'center',
    gap: Spacing.xs,
  },
  ring: { padding: 3, borderRadius: Radius.full, borderWidth: 2, borderColor: 'transparent' },
  circle: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
  },
  // The outline keeps the dot visible on a circle of its own colour.
  dot: { width: 12, height: 12, borderRadius: 6, borderWidth: 2 },
});
