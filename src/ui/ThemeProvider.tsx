/*
 * Turns the account's appearance and the device's colour scheme into one theme and hands it down
 * through a context. The preference settles light or dark, which picks the palette; the accent is
 * applied to that palette, and ink and fills are derived from the result, so the order counts. The
 * setters travel in the same value: a picker calls one, the appearance changes and the readers
 * draw again. The system bars and dialogs are told as well.
 */
import { createContext, type ReactNode, use, useEffect } from 'react';
import { useColorScheme } from 'react-native';
import { setDialogTheme } from '@/platform/screen/dialogTheme';
import { SystemBars } from '@/platform/screen/SystemBars';
import {
  type Appearance,
  defaultAppearance,
  type NavbarStyleId,
  type ThemePreference,
} from '@/ui/appearance';
import { type NavAccentId, withAccent } from '@/ui/colors/accents';
import { Colors, type ThemeColors } from '@/ui/colors/Colors';
import { type Fills, getFills, getInk, type Ink } from '@/ui/colors/ink';
import { DarkColors, LightColors, type Palette } from '@/ui/colors/palettes';
import { useAccountAppearance } from '@/ui/useAccountAppearance';

export type ThemeContextValue = Appearance & {
  theme: ThemeColors;
  colors: Palette;
  ink: Ink;
  fills: Fills;
  colorScheme: 'light' | 'dark';
  isDark: boolean;
  nav: { navBg: string; navText: string };
  setPreference: (value: ThemePreference) => void;
  setNavAccent: (id: NavAccentId) => void;
  setNavbarStyle: (id: NavbarStyleId) => void;
};

const lightNav = { navBg: '#f0ede8', navText: 'rgba(0,0,0,0.45)' };
const darkNav = { navBg: '#0d0d0d', navText: 'rgba(255,255,255,0.5)' };

/**
 * A component outside the provider gets this light theme, and its setters do nothing instead of
 * failing.
 */
const ThemeContext = createContext<ThemeContextValue>({
  ...defaultAppearance,
  theme: Colors.light,
  colors: LightColors,
  ink: getInk(LightColors),
  fills: getFills(LightColors),
  colorScheme: 'light',
  isDark: false,
  nav: lightNav,
  setPreference: () => {},
  setNavAccent: () => {},
  setNavbarStyle: () => {},
});

type Props = { children: ReactNode; accessToken?: string | null; cacheSessionId?: string };

/** Needs the account session as its `key`, because each account has its own appearance. */
export function ThemeProvider({ children, accessToken, cacheSessionId }: Props) {
  const deviceScheme = useColorScheme();
  const { loaded, appearance, setPreference, setNavAccent, setNavbarStyle } = useAccountAppearance(
    accessToken,
    cacheSessionId,
  );
  const { preference, navAccentId } = appearance;
  // The account's choice beats the device: `light` on a dark device stays light. With `system`, an
  // unknown device scheme counts as light.
  const isDark = preference === 'dark' || (preference === 'system' && deviceScheme === 'dark');
  const colorScheme = isDark ? 'dark' : 'light';
  const colors = withAccent(isDark ? DarkColors : LightColors, navAccentId);

  // Takes the preference itself, not `isDark`, so `system` is passed on as such. It stands above
  // the early return because hooks must run in each render.
  useEffect(() => setDialogTheme(preference), [preference]);

  // The children aren't mounted until the appearance is loaded, so they don't start in one look
  // and switch to another.
  if (!loaded) return null;
  return (
    <ThemeContext
      value={{
        ...appearance,
        theme: Colors[colorScheme],
        colors,
        ink: getInk(colors),
        fills: getFills(colors),
        colorScheme,
        isDark,
        nav: isDark ? darkNav : lightNav,
        setPreference,
        setNavAccent,
        setNavbarStyle,
      }}
    >
      <SystemBars isDark={isDark} />
      {children}
    </ThemeContext>
  );
}

/** The whole theme, for the tab bar and the appearance settings. Other components use `useAppTheme`. */
export function useTheme(): ThemeContextValue {
  return use(ThemeContext);
}

/**
 * The colours of the theme: `colors` for surfaces and outlines, `ink` for texts and icons, `fills` for surfaces behind
 * a text in `onAccent`.
 */
export function useAppTheme(): Pick<
  ThemeContextValue,
  'theme' | 'colors' | 'ink' | 'fills' | 'colorScheme'
> {
  // Reads the whole context, so a caller draws again on any change of it, even of a field left out
  // here.
  const { theme, colors, ink, fills, colorScheme } = use(ThemeContext);
  return { theme, colors, ink, fills, colorScheme };
}
