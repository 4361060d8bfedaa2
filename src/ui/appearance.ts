import { hashText } from '@/platform/hashText';
import { NavAccentColors } from '@/ui/colors/accents';

export const NavbarStyleOptions = [
  { id: 'underline', label: 'Линия' },
  { id: 'glass', label: 'Стекло' },
  { id: 'pill', label: 'Пилюля' },
] as const;

function pickChoice<const T>(choices: readonly T[], value: unknown, fallback: NoInfer<T>): T {
  return choices.find((choice) => choice === value) ?? fallback;
}

// Each field has its own fallback, so that one invalid value doesn't reset the others.
function pickKnownChoices(stored: Record<string, unknown>) {
  const accents = NavAccentColors.map(({ id }) => id);
  const navbarStyles = NavbarStyleOptions.map(({ id }) => id);
  const logoTabs = ['home', 'garage', 'feed', 'comments', 'hidden'] as const;
  return {
    preference: pickChoice(['light', 'dark', 'system'], stored.preference, 'system'),
    navAccentId: pickChoice(accents, stored.navAccentId, 'system'),
    navbarStyle: pickChoice(navbarStyles, stored.navbarStyle, 'underline'),
    logoTab: pickChoice(logoTabs, stored.logoTab, 'home'),
  };
}

export type Appearance = ReturnType<typeof pickKnownChoices>;
export type ThemePreference = Appearance['preference'];
export type NavbarStyleId = Appearance['navbarStyle'];

export const defaultAppearance: Appearance = pickKnownChoices({});

export function parseAppearance(text: string | null): Appearance {
  try {
    return pickKnownChoices(JSON.parse(text || '{}'));
  } catch {
    return defaultAppearance;
  }
}

/** The appearance stays on the device after a sign-out, so its key holds a hash instead of the account's id. */
export async function appearanceStorageKey(baseUrl: string, identity: string): Promise<string> {
  return `appearance_v2:${await hashText(`${baseUrl.replace(/\/+$/, '')} ${identity}`)}`;
}
