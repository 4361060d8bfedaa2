import { StyleSheet, Text, type TextProps } from 'react-native';
import { centredText } from '@/platform/screen/centredText';
import type { Tone } from '@/ui/colors/ink';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize } from '@/ui/tokens';

const { regular, medium, semibold } = FontFamily;

/** Fonts and sizes by the role of a text. */
export const textStyles = StyleSheet.create({
  /** The title of a screen. */
  title: { fontFamily: semibold, fontSize: FontSize.xxl },
  /** The title of a sheet, a card or an empty list. */
  heading: { fontFamily: semibold, fontSize: FontSize.xl },
  /** The main line of a row, and typed text. */
  row: { fontFamily: regular, fontSize: FontSize.lg },
  /** Longer texts. */
  body: { fontFamily: regular, fontSize: FontSize.body },
  /** The label of a button. */
  action: { fontFamily: semibold, fontSize: FontSize.body },
  /** The label of a chip or of a small button in a card. */
  chip: { fontFamily: semibold, fontSize: FontSize.md },
  /** Second lines, hints, times. */
  note: { fontFamily: regular, fontSize: FontSize.sm },
  /** The heading above a group of rows. */
  caption: { fontFamily: semibold, fontSize: FontSize.sm, letterSpacing: 0.5 },
  /** Counts and badges. */
  tiny: { fontFamily: medium, fontSize: FontSize.xs },
});

/** The font has more room above its letters than below, so that they would stand lower than an icon beside them. */
const raised = { top: -1, includeFontPadding: false } as const;

export type TextVariant = keyof typeof textStyles;

export type AppTextProps = TextProps & {
  variant?: TextVariant;
  tone?: Tone;
  weight?: 'regular' | 'medium' | 'semibold';
  /** Centres the text in lines of similar length, so that the last one isn't a single word. */
  centred?: boolean;
};

/**
 * The component for all texts: `<AppText variant="note" tone="sub">`. A part with another style is a plain `Text`
 * inside it; a background or an absolute position belongs to a `View` around it, because the text is raised. Never set
 * `fontWeight`: each weight is a font of its own, which `weight` selects.
 */
export function AppText({
  variant = 'body',
  tone = 'text',
  weight,
  centred,
  style,
  ...text
}: AppTextProps) {
  const { ink } = useAppTheme();
  return (
    <Text
      textBreakStrategy={centred ? 'balanced' : undefined}
      accessibilityLiveRegion={toLiveRegion(text)}
      {...text}
      style={[
        raised,
        textStyles[variant],
        { color: ink[tone] },
        weight && { fontFamily: FontFamily[weight] },
        centred && centredText,
        style,
      ]}
    />
  );
}

/** Android announces a text only for this property, which React Native's `Text`, unlike `View`, doesn't derive. */
function toLiveRegion({ 'aria-live': live, accessibilityRole }: TextProps) {
  if (live) return live === 'off' ? 'none' : live;
  return accessibilityRole === 'alert' ? 'assertive' : undefined;
}
