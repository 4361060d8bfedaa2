/*
 * Holds the styles shared across the garage screen; `GarageHeader` uses `headerRow` for both of
 * its lines, so a change there moves both.
 */
import { StyleSheet } from 'react-native';
import { FontFamily, Spacing } from '@/ui/tokens';

export const garageScreenStyles = StyleSheet.create({
  container: { flex: 1, paddingTop: Spacing.sm },
  title: { fontFamily: FontFamily.semibold, fontSize: 22 },
  headerRow: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: Spacing.lg,
    paddingBottom: Spacing.xs,
  },
});
