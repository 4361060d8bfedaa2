/*
 * Covers the defaults of the comment guard's configuration and its upper limits.
 */
import { CommentGuardConfigSchema } from '@/records/settings/guard';

const punishment = { reply: '', ban: null, ban_on_repeat: false };

test('two configurations that mean the same read the same, key for key', () => {
  const empty = CommentGuardConfigSchema.parse({});
  expect(empty).toEqual({
    enabled: false,
    observe: false,
    links_external: true,
    links_vk: false,
    allowed_domains: [],
    links_action: punishment,
    stop_words: [],
    stop_words_action: punishment,
    flood: false,
    flood_action: punishment,
  });
  const mixed = CommentGuardConfigSchema.parse({
    flood_action: {},
    added_later: 1,
    enabled: false,
  });
  // `toEqual` ignores the order of keys, so the JSON texts are compared: `mixed` has its keys in
  // another order and an unknown one besides, and must still serialize exactly like `empty`.
  expect(JSON.stringify(mixed)).toBe(JSON.stringify(empty));
});

// The first four cases go one past a limit: 65 characters of 64, 201 words of 200, 51 domains of
// 50, 301 characters of 300. The last names a ban term that does not exist.
test.each([
  { stop_words: [{ pattern: 'я'.repeat(65) }] },
  { stop_words: Array(201).fill({ pattern: 'спам*' }) },
  { allowed_domains: Array(51).fill('a.ru') },
  { flood_action: { reply: 'я'.repeat(301) } },
  { flood_action: { ban: 'decade' } },
])('refuses %#', (config) => {
  expect(CommentGuardConfigSchema.safeParse(config).success).toBe(false);
});
