import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CardSubject } from '@/ui/kit/CardSubject';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  children: ReactNode;
  /** What its buttons are about. Screen readers hear it after their names. */
  subject?: string;
  stripColor?: string;
  selected?: boolean;
};

/** The frame of a card in a list; the colour of the strip at its edge shows the status. */
export function CardFrame({ children, subject = '', stripColor, selected = false }: Props) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.card, { backgroundColor: colors.g1 }]}>
      {selected && (
        <View style={[StyleSheet.absoluteFill, { backgroundColor: `${colors.accent}14` }]} />
      )}
      {stripColor && <View style={[styles.strip, { backgroundColor: stripColor }]} />}
      <CardSubject value={subject}>{children}</CardSubject>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.sm,
    paddingLeft: Spacing.md + 3,
    paddingRight: Spacing.md,
    borderRadius: Radius.card,
    overflow: 'hidden',
  },
  strip: { position: 'absolute', left: 0, top: 0, bottom: 0, width: 3 },
});
