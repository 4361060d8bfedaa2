import { NavAccentColors, withAccent } from '@/ui/accents';
import {
  appearanceIdentity,
  appearanceStorageKey,
  defaultAppearance,
  parseAppearance,
} from '@/ui/appearance';
import { DarkColors } from '@/ui/palettes';

const token = (claims: object) =>
  `head.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.signature`;

test('an access token names its account, and nothing else does', () => {
  expect(appearanceIdentity(token({ tenant_id: 't1', sub: 'u-42', name: 'Анна' }))).toBe('t1:u-42');
  for (const unusable of [
    null,
    'no-payload',
    `${token({ tenant_id: 't1', sub: 'u1' }).split('.').slice(0, 2).join('.')}=.signature`,
    token({ tenant_id: 't1', sub: 42 }),
    token({ tenant_id: 't1', sub: 'a_b' }),
    token({ tenant_id: 't1', sub: 'a'.repeat(129) }),
    token({ tenant_id: 't1', sub: 'u1', padding: 'a'.repeat(16_384) }),
  ]) {
    expect(appearanceIdentity(unusable)).toBeNull();
  }
});

test('a stored record loses only the fields that are unknown', () => {
  expect(parseAppearance('{"preference":"sepia","navbarStyle":"glass"}')).toEqual({
    ...defaultAppearance,
    navbarStyle: 'glass',
  });
  for (const broken of [null, '', 'not json', '[]', 'null']) {
    expect(parseAppearance(broken)).toEqual(defaultAppearance);
  }
  expect(appearanceStorageKey('https://one.test//', 't:u')).toBe(
    'appearance_v2:https%3A%2F%2Fone.test:t:u',
  );
});

test('the chosen accent recolours a palette and stays readable', () => {
  expect(withAccent(DarkColors, 'ocean')).toEqual({
    ...DarkColors,
    accent: '#1A5276',
    accentDark: '#164664',
    accentLight: '#537d98',
    onAccent: '#FFFFFF',
  });
  expect(withAccent(DarkColors, 'system')).toBe(DarkColors);
  for (const { id } of NavAccentColors.slice(1)) {
    expect(withAccent(DarkColors, id).onAccent).toBe('#FFFFFF');
  }
});
