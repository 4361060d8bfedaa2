import { StyleSheet, Text, type TextProps } from 'react-native';
import type { Tone } from '@/ui/colors/ink';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize } from '@/ui/tokens';

const { regular, medium, semibold } = FontFamily;

/** Sizes and faces by what a text is for. */
export const textStyles = StyleSheet.create({
  /** The name of a screen. */
  title: { fontFamily: semibold, fontSize: FontSize.xxl },
  /** The name of a sheet, a card or an empty list. */
  heading: { fontFamily: semibold, fontSize: FontSize.xl },
  /** The main line of a row, and what is typed. */
  row: { fontFamily: regular, fontSize: FontSize.lg },
  /** Reading text. */
  body: { fontFamily: regular, fontSize: FontSize.body },
  /** The word on a button. */
  action: { fontFamily: semibold, fontSize: FontSize.body },
  /** The word on a chip or a card's small button. */
  chip: { fontFamily: semibold, fontSize: FontSize.md },
  /** Second lines, hints, times. */
  note: { fontFamily: regular, fontSize: FontSize.sm },
  /** What stands above a group of rows. */
  caption: { fontFamily: semibold, fontSize: FontSize.sm, letterSpacing: 0.5 },
  /** Counts and badges. */
  tiny: { fontFamily: medium, fontSize: FontSize.xs },
});

export type TextVariant = keyof typeof textStyles;

export type AppTextProps = TextProps & {
  variant?: TextVariant;
  tone?: Tone;
  weight?: 'regular' | 'medium' | 'semibold';
};

/**
 * Every text of the app: `<AppText variant="note" tone="sub">`. A text inside it is a plain `Text`, which
 * takes over its looks. Never set `fontWeight`: each weight is a face of its own, chosen by `weight`.
 */
export function AppText({ variant = 'body', tone = 'text', weight, style, ...text }: AppTextProps) {
  const { ink } = useAppTheme();
  return (
    <Text
      {...text}
      style={[
        textStyles[variant],
        { color: ink[tone] },
        weight && { fontFamily: FontFamily[weight] },
        style,
      ]}
    />
  );
}
