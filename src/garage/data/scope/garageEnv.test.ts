import { isAiConfigured } from '@/post/textEditor/isAiConfigured';
import type { SharedGarageProfile } from '@/records/posts/sharedGarage';
import type { GroupEntry, Settings } from '@/records/settings/settings';
import { personalGarageEnv, sharedGarageEnv } from './garageEnv';
import type { SharedScope } from './garageScope';

const settings = (fields: Partial<Settings>) => fields as Settings;

test.each([
  [{ ai_provider: 'groq', ai_api_key_groq: 'key' }, true],
  [{ ai_provider: '', ai_api_key_groq: '  ' }, false],
  [{ ai_provider: 'OpenRouter', ai_api_key_groq: 'key' }, false],
  [{ ai_provider: 'ProxyAPI', ai_api_key_proxyapi: 'key' }, true],
])('with %j AI is available: %j', (fields, available) => {
  expect(isAiConfigured(settings(fields))).toBe(available);
});

test('without settings one’s own garage keeps its trash and refreshes every five minutes', () => {
  expect(personalGarageEnv(undefined, null, [])).toMatchObject({
    trashEnabled: true,
    photoLayout: 'grid',
    autoRefreshMin: 5,
    aiAvailable: false,
    groupId: null,
  });
  const still = settings({ vk_auto_refresh_interval: 0, groups: [] });
  const groups = [{ group_id: '5', display_name: 'Город' }] as GroupEntry[];
  const env = personalGarageEnv(still, '5', groups, '7');
  expect(env).toMatchObject({ autoRefreshMin: 0, groupId: '7', activeGroup: groups[0] });
  expect(env.groupName).toBeUndefined();
});

test('a team’s garage promises nothing before its profile is there', () => {
  const scope = { kind: 'shared', vkGroupId: '5', name: 'Город', adsAllowed: true } as SharedScope;
  const own = settings({ trash_enabled: false, ai_provider: 'groq', ai_api_key_groq: 'key' });
  expect(sharedGarageEnv(scope, undefined, own)).toMatchObject({
    canPublish: false,
    configured: false,
    profileLoaded: false,
    connectionStatus: 'login_required',
    adsAllowed: true,
    trashEnabled: true,
    aiAvailable: true,
    groupId: '-5',
  });
  const profile = { ads_allowed: false, can_publish: true } as SharedGarageProfile;
  expect(sharedGarageEnv(scope, profile, own)).toMatchObject({
    adsAllowed: false,
    canPublish: true,
  });
});
