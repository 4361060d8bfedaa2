import { StyleSheet } from 'react-native';
import { Spacing } from '@/ui/tokens';

export const garageScreenStyles = StyleSheet.create({
  container: { flex: 1, paddingTop: Spacing.sm },
  title: { fontSize: 22, fontWeight: '800' },
  headerRow: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: Spacing.lg,
    paddingBottom: Spacing.xs,
  },
});
