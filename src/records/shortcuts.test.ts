/*
 * Checks that writes keep within the limits of a shortcut, while reading accepts a place that
 * those limits would refuse.
 */
import {
  ShortcutCreateSchema,
  ShortcutReadSchema,
  ShortcutUpdateSchema,
} from '@/records/shortcuts';
import { getIssues } from '@/testing/getIssues';

const shortcut = { shortcut_type: 'create_post', label: 'Пост' };

test('the row of shortcuts has its bounds, and a shortcut keeps its kind', () => {
  expect(ShortcutCreateSchema.safeParse({ ...shortcut, sort_order: 11 }).success).toBe(false);
  expect(ShortcutCreateSchema.safeParse({ ...shortcut, label: 'я'.repeat(31) }).success).toBe(
    false,
  );
  // The update schema has no `shortcut_type`, so parsing drops it silently instead of failing.
  expect(ShortcutUpdateSchema.parse(shortcut)).toEqual({ label: 'Пост' });
});

test('a stored shortcut is read whatever its place', () => {
  expect(getIssues(ShortcutReadSchema, { sort_order: 25 })).toEqual([]);
});
