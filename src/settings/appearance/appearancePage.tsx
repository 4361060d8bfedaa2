/*
 * Describes the appearance page and draws its screen: the theme, the accent colour of the
 * navigation and the style of the bottom bar. The three pickers don't depend on one another; each
 * reads its value from useTheme and sets it there. The summary works outside the screen, from the
 * looks passed to it, and finds the labels in the same lists that the pickers show.
 */
import Palette from 'lucide-react-native/icons/palette';
import { StyleSheet, View } from 'react-native';
import { NavAccentPicker } from '@/settings/appearance/NavAccentPicker';
import { NavbarStylePicker } from '@/settings/appearance/NavbarStylePicker';
import type { SettingsPage, SettingsPageProps } from '@/settings/SettingsPage';
import { SettingsSubScreen } from '@/settings/SettingsSubScreen';
import type { ThemePreference } from '@/ui/appearance';
import { NavAccentColors } from '@/ui/colors/accents';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { useTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

/**
 * The order here is the order of the buttons, and the summary takes its words from these labels
 * too.
 */
const THEME_OPTIONS: readonly { key: ThemePreference; label: string }[] = [
  { key: 'light', label: 'Светлая' },
  { key: 'dark', label: 'Тёмная' },
  { key: 'system', label: 'Системная' },
];

export const appearancePage: SettingsPage = {
  route: 'appearance',
  title: 'Оформление',
  icon: Palette,
  // The label is written in lower case because it stands inside a phrase: the preference dark
  // gives "Тема тёмная", followed by the label of the accent as it is.
  summary: ({ looks }) => {
    const theme = THEME_OPTIONS.find(({ key }) => key === looks.preference);
    const accent = NavAccentColors.find(({ id }) => id === looks.navAccentId);
    return `Тема ${theme?.label.toLowerCase()} · цвет ${accent?.label}`;
  },
  isIndependent: true,
  Screen: AppearanceScreen,
};

/** Every choice is applied at once and stored on this phone, for this account only. */
function AppearanceScreen({ title, onBack }: SettingsPageProps) {
  return (
    <SettingsSubScreen title={title} onBack={onBack} guard={false}>
      <ThemePicker />
      <NavAccentPicker />
      <SectionLabel>Стиль нижней панели</SectionLabel>
      <NavbarStylePicker />
    </SettingsSubScreen>
  );
}

function ThemePicker() {
  const { colors, fills, preference, setPreference } = useTheme();
  return (
    <View accessibilityRole="radiogroup" style={[styles.themes, { backgroundColor: colors.g2 }]}>
      {THEME_OPTIONS.map(({ key, label }) => {
        // The preference is compared, not the theme that results from it: with system chosen, that
        // button stays marked whether the phone is light or dark.
        const isChosen = key === preference;
        return (
          <AppPress
            key={key}
            onPress={() => setPreference(key)}
            accessibilityRole="radio"
            accessibilityLabel={label}
            aria-checked={isChosen}
            style={[styles.theme, isChosen && { backgroundColor: fills.accent }]}
          >
            <AppText variant="chip" tone={isChosen ? 'onAccent' : 'text'} style={styles.label}>
              {label}
            </AppText>
          </AppPress>
        );
      })}
    </View>
  );
}

/**
 * The buttons grow to fill the row, and one that no longer fits, as with a large system font,
 * moves to the next row.
 */
const styles = StyleSheet.create({
  themes: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    borderRadius: Radius.lg,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.md,
    padding: Spacing.xs,
  },
  theme: { flexGrow: 1, minHeight: 40, paddingHorizontal: Spacing.sm, borderRadius: Radius.md },
  label: { textAlign: 'center' },
});
