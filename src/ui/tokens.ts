export const Spacing = { xs: 4, sm: 8, md: 12, lg: 16, xl: 24, xxl: 32, xxxl: 48 } as const;

export const Radius = { none: 0, sm: 6, md: 10, card: 12, lg: 14, xl: 20, full: 9999 } as const;

export const FontSize = { xs: 11, sm: 12, md: 13, body: 14, lg: 15, xl: 16, xxl: 20 } as const;

export const FontFamily = {
  regular: 'PlusJakartaSans-Regular',
  medium: 'PlusJakartaSans-Medium',
  semibold: 'PlusJakartaSans-SemiBold',
  // Android has no "Courier New" and would quietly draw a proportional face instead.
  mono: 'monospace',
} as const;

export const Layout = { horizontalPadding: 16, modalMaxWidth: 560 } as const;

export const Overlay = { backdrop: 'rgba(0,0,0,0.55)' } as const;

/** One look for every line icon: `<House size={IconSize.sm} strokeWidth={IconStroke} />`. */
export const IconSize = { sm: 18, md: 22 } as const;
export const IconStroke = 2;

const lightColors = {
  primary: '#e11d48',
  primaryDark: '#be123c',
  primaryLight: '#f43f5e',
  background: '#FFFFFF',
  surface: '#F5F5F5',
  surfaceElevated: '#FFFFFF',
  text: '#1A1A1A',
  textSecondary: '#666666',
  textOnPrimary: '#FFFFFF',
  border: '#E0E0E0',
  borderFocused: '#e11d48',
  error: '#E53935',
  success: '#43A047',
  warning: '#FB8C00',
  disabled: '#BDBDBD',
  disabledText: '#9E9E9E',
  checkboxActive: '#e11d48',
  checkboxInactive: '#BDBDBD',
  inputBackground: '#F5F7FA',
  timerBackground: '#F0F2F5',
  timerLabel: '#999999',
  tabActive: '#e11d48',
  tabActiveBackground: 'rgba(225,29,72,0.08)',
  tabInactiveText: '#888888',
  tabBorder: '#E0E0E0',
};

export type ThemeColors = Readonly<typeof lightColors>;

/** A second, older palette that ignores the accent choice. New code reads `colors` of the theme. */
export const Colors: Readonly<Record<'light' | 'dark', ThemeColors>> = {
  light: lightColors,
  dark: {
    primary: '#e11d48',
    primaryDark: '#f43f5e',
    primaryLight: '#be123c',
    background: '#111111',
    surface: '#1a1a1a',
    surfaceElevated: '#222222',
    text: '#E8E8EC',
    textSecondary: '#8E8E93',
    textOnPrimary: '#F5F5F7',
    border: '#2a2a2a',
    borderFocused: '#e11d48',
    error: '#ef4444',
    success: '#22c55e',
    warning: '#f59e0b',
    disabled: '#2a2a2a',
    disabledText: '#5A5A5E',
    checkboxActive: '#e11d48',
    checkboxInactive: '#2a2a2a',
    inputBackground: '#1a1a1a',
    timerBackground: '#222222',
    timerLabel: '#5A5A5E',
    tabActive: '#e11d48',
    tabActiveBackground: 'rgba(225,29,72,0.12)',
    tabInactiveText: '#8E8E93',
    tabBorder: '#2a2a2a',
  },
};
