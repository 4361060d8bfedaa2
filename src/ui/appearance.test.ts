import { defaultAppearance, parseAppearance } from '@/ui/appearance';
import { NavAccentColors, withAccent } from '@/ui/colors/accents';
import { DarkColors } from '@/ui/colors/palettes';

test('a stored record loses only the fields that are unknown', () => {
  expect(parseAppearance('{"preference":"sepia","navbarStyle":"glass"}')).toEqual({
    ...defaultAppearance,
    navbarStyle: 'glass',
  });
  for (const broken of [null, '', 'not json', '[]', 'null']) {
    expect(parseAppearance(broken)).toEqual(defaultAppearance);
  }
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
