import { StyleSheet } from 'react-native';
import type { Ink } from '@/ui/colors/ink';
import type { Palette } from '@/ui/colors/palettes';
import { FontFamily, FontSize, Radius, Spacing } from '@/ui/tokens';

export type MarkdownStyles = ReturnType<typeof markdownStyles>;

export function markdownStyles(colors: Palette, ink: Ink) {
  return StyleSheet.create({
    body: {
      color: ink.text,
      fontFamily: FontFamily.regular,
      fontSize: FontSize.body,
      lineHeight: 22,
    },
    h1: { marginTop: Spacing.xl, marginBottom: Spacing.md },
    h2: { marginTop: Spacing.xl, marginBottom: Spacing.sm },
    h3: { marginTop: Spacing.lg, marginBottom: Spacing.sm },
    h1Text: { color: ink.text, fontFamily: FontFamily.semibold, fontSize: FontSize.xxl },
    h2Text: { color: ink.text, fontFamily: FontFamily.semibold, fontSize: FontSize.xl },
    h3Text: { color: ink.text, fontFamily: FontFamily.medium, fontSize: FontSize.lg },
    anchor: {
      backgroundColor: highlightColor(colors),
      borderRadius: Radius.sm,
      // The highlight is a little wider than the words, which stay aligned with the text below.
      marginHorizontal: -Spacing.xs,
      paddingHorizontal: Spacing.xs,
    },
    paragraph: { marginTop: Spacing.xs, marginBottom: Spacing.sm },
    strong: { fontFamily: FontFamily.semibold },
    em: { fontStyle: 'italic' },
    s: { textDecorationLine: 'line-through' },
    link: { color: ink.accent },
    quote: {
      backgroundColor: colors.g1,
      borderLeftWidth: 3,
      borderLeftColor: colors.accent,
      paddingLeft: Spacing.md,
      paddingVertical: Spacing.sm,
      marginVertical: Spacing.sm,
    },
    codeInline: {
      backgroundColor: colors.g2,
      color: ink.text,
      fontFamily: FontFamily.mono,
      fontSize: FontSize.sm,
      borderRadius: Radius.sm,
    },
    list: { marginVertical: Spacing.xs },
    item: { flexDirection: 'row', marginVertical: 2 },
    marker: { minWidth: 20, paddingRight: Spacing.sm, color: ink.sub },
    fill: { flex: 1 },
    rule: { height: 1, backgroundColor: colors.sep, marginVertical: Spacing.lg },
    table: {
      borderWidth: 1,
      borderColor: colors.sep,
      borderRadius: Radius.sm,
      marginVertical: Spacing.sm,
      overflow: 'hidden',
    },
    tableHead: { backgroundColor: colors.g1 },
    row: { flexDirection: 'row' },
    tableRow: { flexDirection: 'row', borderTopWidth: 1, borderTopColor: colors.sep },
    cell: { flex: 1, padding: Spacing.sm },
    headCellText: { fontFamily: FontFamily.medium },
    target: { width: 1, height: 1 },
  });
}

export const highlightColor = (colors: Palette) => `${colors.warn}40`;
