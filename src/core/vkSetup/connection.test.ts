import { type GroupEntry, GroupEntrySchema, SettingsReadSchema } from '@/records/settings/settings';
import { setupCardCopy } from './setupCardCopy';
import { missingConnection, nextStepAfterLogin, setupStatus } from './setupStatus';
import { vkAuthState } from './vkAuthState';

const group = (changes: Partial<GroupEntry> = {}) =>
  GroupEntrySchema.parse({ group_id: '5', display_name: 'Афиша', ...changes });
const keyed = group({ community_token: 'key', community_token_skipped: true });
const skipped = group({ community_token_skipped: true });
const settings = (groups: GroupEntry[], changes = {}) => ({
  ...SettingsReadSchema.parse({ vk_token: 'key', ...changes }),
  groups,
});

test.each([
  [undefined, 'personal_key', null, 'Без входа Razude не видит'],
  [settings([], { vk_token: '' }), 'personal_key', 'personal_key', 'Без входа Razude не видит'],
  [settings([keyed], { vk_token: '' }), 'personal_key', 'personal_key', 'чтобы Razude снова'],
  [settings([]), 'community', 'community', 'некуда публиковать'],
  [settings([group()]), 'community_key', null, 'У сообщества «Афиша» нет ключа'],
  [settings([group(), keyed, skipped]), 'community_key', null, 'У 1 из 3 сообществ нет ключа'],
  [
    settings([group(), ...Array(20).fill(keyed)]),
    'community_key',
    null,
    'У 1 из 21 сообщества нет ключа',
  ],
  [settings([keyed, skipped]), 'done', null, undefined],
])('%#: the connection stands at %s', (record, step, missing, line) => {
  const status = setupStatus(record);
  expect(status.step).toBe(step);
  expect(missingConnection(record)).toBe(missing);
  if (line) expect(setupCardCopy(status)?.line).toContain(line);
  else expect(setupCardCopy(status)).toBeNull();
});

test('a community with a key is never counted as skipped, a broken login still counts', () => {
  const status = setupStatus(settings([keyed, skipped], { vk_token_invalid_at: '2026-03-04' }));
  expect(status).toMatchObject({
    personalKeyBroken: true,
    groups: 2,
    groupsWithKey: 1,
    groupsSkipped: 1,
    pending: [],
    doneCount: 3,
  });
  expect(nextStepAfterLogin(status)).toBe('done');
  expect(nextStepAfterLogin(setupStatus(undefined))).toBe('community');
});

test.each([
  [{ vk_token: '', vk_auth: { kind: 'vkid' } }, 'none'],
  [{}, 'legacy'],
  [{ vk_auth: { kind: 'vkid' } }, 'vkid'],
  [{ vk_auth: { kind: 'vkid' }, vk_token_invalid_at: '2026-03-04' }, 'invalid'],
  [{ vk_token_invalid_at: '2026-03-04', vk_token_invalid_reason: 'blocked' }, 'blocked'],
])('the login %j is %s', (record, state) => {
  expect(vkAuthState(settings([], record))).toBe(state);
});
