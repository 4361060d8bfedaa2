/*
 * Holds the layout shared by the trash screens: the page with its header, and the cards with their
 * texts, badge and actions. Colours are not set here, as they depend on the theme and are added at
 * render.
 */
import { StyleSheet } from 'react-native';
import { Radius, Spacing } from '@/ui/tokens';

/**
 * `title` takes the free width and so pushes `clear` to the end of the header. `stacked` turns a
 * row into a column only if it follows `card` in the style array.
 */
export const trashStyles = StyleSheet.create({
  screen: { flex: 1 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 48,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.sm,
  },
  title: { flex: 1 },
  clear: { alignSelf: 'center', marginRight: Spacing.sm },
  card: {
    flexDirection: 'row',
    gap: Spacing.md,
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.sm,
    paddingVertical: Spacing.md,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.md,
    borderRadius: Radius.card,
  },
  stacked: { flexDirection: 'column', gap: Spacing.xs },
  about: { flex: 1, gap: 3 },
  text: { gap: 3 },
  actionRow: { flexDirection: 'row', justifyContent: 'flex-end', gap: Spacing.md },
  badge: {
    alignSelf: 'flex-start',
    marginBottom: 3,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: Radius.sm,
  },
  name: { lineHeight: 20 },
  actions: { justifyContent: 'center', alignItems: 'flex-end', gap: Spacing.xs },
});
