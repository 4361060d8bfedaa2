import { StyleSheet } from 'react-native';
import { Spacing } from '@/ui/tokens';

/** What the cards of the first screen share. */
export const homeStyles = StyleSheet.create({
  card: {
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.md,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  title: { flex: 1 },
  text: { lineHeight: 20 },
  // A cross in the corner stands on the line of the title without making it taller.
  close: { marginVertical: -Spacing.sm, marginRight: -Spacing.sm },
});
