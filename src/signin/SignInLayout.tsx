/*
 * Gives the sign-in forms their common page: a glow behind, then a scrolling column with the logo,
 * an optional title and note, the fields, the error, the buttons and a footer. It keeps no state
 * of its own; the screen passes everything in. The error is drawn after the fields and announced
 * as an alert, so a screen passes null when a field already shows the reason.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Svg, { Defs, RadialGradient, Rect, Stop } from 'react-native-svg';
import { AppText } from '@/ui/kit/AppText';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { RazudeMonogram } from '@/ui/RazudeMonogram';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, Spacing } from '@/ui/tokens';

type Props = {
  title?: string;
  /** Explains why the user has to sign in again. */
  note?: string;
  children: ReactNode;
  /** Why the last request failed, unless a field shows it. */
  error: string | null;
  /** Below the error: the main button, then links. */
  actions: ReactNode;
  /** Stays at the bottom edge. */
  footer: ReactNode;
};

export function SignInLayout({ title, note, children, error, actions, footer }: Props) {
  const { colors } = useAppTheme();
  const insets = useSafeAreaInsets();
  // The safe-area insets pad the scrolled content and not the screen, so the background reaches
  // behind the system bars. A top inset of 24 gives a padding of 24 + Spacing.xl.
  const edges = {
    paddingTop: insets.top + Spacing.xl,
    paddingBottom: insets.bottom + Spacing.lg,
  };
  // The glow comes first and so lies beneath the form; being outside the ScrollView, it stays put
  // while the form scrolls. With 'handled', a tap on a button works at once while the keyboard is
  // open, instead of only closing it.
  return (
    <View style={[styles.screen, { backgroundColor: colors.bg }]}>
      <RoseGlow />
      <KeyboardScreen>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
          contentContainerStyle={[styles.page, edges]}
        >
          <View style={styles.form}>
            <ProductLogo />
            {title && (
              <AppText variant="title" accessibilityRole="header" centred style={styles.title}>
                {title}
              </AppText>
            )}
            {note && (
              <AppText tone="sub" centred style={styles.note}>
                {note}
              </AppText>
            )}
            {children}
            {error && (
              <AppText
                tone="err"
                accessibilityRole="alert"
                aria-live="polite"
                centred
                style={styles.error}
              >
                {error}
              </AppText>
            )}
            <View style={styles.actions}>{actions}</View>
          </View>
          <View style={styles.footer}>{footer}</View>
        </ScrollView>
      </KeyboardScreen>
    </View>
  );
}

/** A faint glow in the accent colour behind the logo. */
function RoseGlow() {
  const { colors, colorScheme } = useAppTheme();
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.glow}>
      <Svg width="100%" height="100%">
        <Defs>
          <RadialGradient id="glow" cx="50%" cy="0%" rx="90%" ry="100%">
            <Stop
              offset="0"
              stopColor={colors.accent}
              stopOpacity={colorScheme === 'dark' ? 0.22 : 0.12}
            />
            <Stop offset="1" stopColor={colors.accent} stopOpacity={0} />
          </RadialGradient>
        </Defs>
        <Rect width="100%" height="100%" fill="url(#glow)" />
      </Svg>
    </View>
  );
}

/** The tile stands for the name's first letter. */
function ProductLogo() {
  // The monogram has a fixed size, so the letters beside it must not follow the system font size
  // either.
  const { colorScheme } = useAppTheme();
  return (
    <View accessible accessibilityRole="image" accessibilityLabel="Razude" style={styles.logo}>
      <View style={[styles.tile, colorScheme === 'dark' ? styles.outlined : styles.filled]}>
        <RazudeMonogram size={44} />
      </View>
      <AppText allowFontScaling={false} style={styles.name}>
        azude
      </AppText>
    </View>
  );
}

/**
 * flexGrow on page and form fills a tall screen, which centres the form and pushes the footer to
 * the bottom; a longer form simply scrolls. In a window 800 wide the column stops at 440, with 180
 * free on each side. On a screen 800 high the glow ends 360 above the bottom and is 440 high.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  glow: { ...StyleSheet.absoluteFill, bottom: '45%', pointerEvents: 'none' },
  page: {
    flexGrow: 1,
    width: '100%',
    maxWidth: 440,
    alignSelf: 'center',
    paddingHorizontal: Spacing.xl,
  },
  form: { flexGrow: 1, justifyContent: 'center', gap: Spacing.md },
  title: { marginBottom: Spacing.xs },
  note: { lineHeight: 20, marginBottom: Spacing.xs },
  error: { lineHeight: 20 },
  actions: { marginTop: Spacing.xs, gap: Spacing.sm },
  footer: { paddingTop: Spacing.lg },
  logo: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    marginBottom: Spacing.xxl,
  },
  tile: {
    width: 64,
    height: 64,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
  filled: { backgroundColor: '#1C1C2E' },
  outlined: { borderWidth: 1.5, borderColor: '#e11d48' },
  name: { fontFamily: FontFamily.semibold, fontSize: 38, letterSpacing: -0.5 },
});
