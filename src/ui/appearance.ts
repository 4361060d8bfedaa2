import { hashText } from '@/platform/hashText';
import { NavAccentColors } from '@/ui/colors/accents';

export const NavbarStyleOptions = [
  { id: 'underline', label: 'Линия' },
  { id: 'glass', label: 'Стекло' },
  { id: 'pill', label: 'Пилюля' },
] as const;

function oneOf<const T>(choices: readonly T[], value: unknown, usual: NoInfer<T>): T {
  return choices.find((choice) => choice === value) ?? usual;
}

// Every field falls back alone, so that one unknown value does not cost the other choices.
function appearanceOf(stored: Record<string, unknown>) {
  const accents = NavAccentColors.map(({ id }) => id);
  const navbarStyles = NavbarStyleOptions.map(({ id }) => id);
  const logoTabs = ['home', 'garage', 'feed', 'comments', 'hidden'] as const;
  return {
    preference: oneOf(['light', 'dark', 'system'], stored.preference, 'system'),
    navAccentId: oneOf(accents, stored.navAccentId, 'system'),
    navbarStyle: oneOf(navbarStyles, stored.navbarStyle, 'underline'),
    logoTab: oneOf(logoTabs, stored.logoTab, 'home'),
  };
}

export type Appearance = ReturnType<typeof appearanceOf>;
export type ThemePreference = Appearance['preference'];
export type NavbarStyleId = Appearance['navbarStyle'];

export const defaultAppearance: Appearance = appearanceOf({});

export function parseAppearance(text: string | null): Appearance {
  try {
    return appearanceOf(JSON.parse(text || '{}'));
  } catch {
    return defaultAppearance;
  }
}

/** The looks wait for the account after a sign-out, so their key doesn't tell whose they are. */
export async function appearanceStorageKey(baseUrl: string, identity: string): Promise<string> {
  return `appearance_v2:${await hashText(`${baseUrl.replace(/\/+$/, '')} ${identity}`)}`;
}
