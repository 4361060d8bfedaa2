import { StyleSheet } from 'react-native';
import { Spacing } from '@/ui/tokens';

export const teamStyles = StyleSheet.create({
  /** The buttons below a section. */
  action: { marginHorizontal: Spacing.lg, marginBottom: Spacing.md, gap: Spacing.sm },
  /** A hint between two sections. */
  hint: { marginHorizontal: Spacing.lg, marginBottom: Spacing.sm },
  /** A hint or a field in a row of a section. */
  row: { marginHorizontal: Spacing.lg, marginVertical: Spacing.md },
});
