import { StyleSheet } from 'react-native';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

export const trashStyles = StyleSheet.create({
  screen: { flex: 1 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 48,
    paddingHorizontal: Spacing.lg,
  },
  title: { flex: 1, fontSize: FontSize.xxl, fontWeight: '700' },
  clear: { fontSize: FontSize.lg, fontWeight: '500' },
  card: {
    flexDirection: 'row',
    gap: Spacing.md,
    marginHorizontal: Spacing.md,
    marginBottom: Spacing.sm,
    paddingVertical: Spacing.md,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.md,
    borderRadius: Radius.card,
  },
  about: { flex: 1, gap: 3 },
  badge: {
    alignSelf: 'flex-start',
    marginBottom: 3,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: Radius.sm,
    overflow: 'hidden',
    fontSize: FontSize.xs,
    fontWeight: '600',
  },
  name: { fontSize: FontSize.body, lineHeight: 20 },
  details: { fontSize: FontSize.md, lineHeight: 18 },
  date: { fontSize: FontSize.sm, lineHeight: 16, fontVariant: ['tabular-nums'] },
  actions: { justifyContent: 'center', gap: Spacing.xs },
  action: {
    minHeight: 36,
    justifyContent: 'center',
    alignItems: 'center',
    paddingHorizontal: Spacing.md,
    borderRadius: Radius.full,
  },
  actionText: { fontSize: FontSize.body, fontWeight: '600' },
  pressed: { opacity: 0.6 },
});
