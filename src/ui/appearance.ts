import { z } from 'zod';
import { NavAccentColors } from '@/ui/accents';

export const NavbarStyleOptions = [
  { id: 'underline', label: 'Линия' },
  { id: 'glass', label: 'Стекло' },
  { id: 'pill', label: 'Пилюля' },
] as const;

// Every field falls back alone, so that one unknown value does not cost the other choices.
const appearanceSchema = z.object({
  preference: z.enum(['light', 'dark', 'system']).catch('system'),
  navAccentId: z.enum(NavAccentColors.map((accent) => accent.id)).catch('system'),
  navbarStyle: z.enum(NavbarStyleOptions.map((style) => style.id)).catch('underline'),
  logoTab: z.enum(['home', 'garage', 'feed', 'comments', 'hidden']).catch('home'),
});

export type Appearance = z.infer<typeof appearanceSchema>;
export type ThemePreference = Appearance['preference'];
export type NavbarStyleId = Appearance['navbarStyle'];

export const defaultAppearance: Appearance = appearanceSchema.parse({});

export function parseAppearance(text: string | null): Appearance {
  try {
    return appearanceSchema.parse(JSON.parse(text || '{}'));
  } catch {
    return defaultAppearance;
  }
}

const identityClaims = z.object({
  tenant_id: z.string().regex(/^[A-Za-z0-9-]{1,128}$/),
  sub: z.string().regex(/^[A-Za-z0-9-]{1,128}$/),
});

/**
 * Names the account behind an access token, for choices kept on this device across sign-ins.
 * It only selects local preferences, so the token's signature and expiry do not matter.
 */
export function appearanceIdentity(accessToken: string | null | undefined): string | null {
  const payload = accessToken?.split('.')[1];
  if (!payload || payload.length > 16_384 || !/^[A-Za-z0-9_-]+$/.test(payload)) return null;
  try {
    const json = atob(payload.replaceAll('-', '+').replaceAll('_', '/'));
    const claims = identityClaims.parse(JSON.parse(json));
    return `${claims.tenant_id}:${claims.sub}`;
  } catch {
    return null;
  }
}

export function appearanceStorageKey(baseUrl: string, identity: string): string {
  return `appearance_v2:${encodeURIComponent(baseUrl.replace(/\/+$/, ''))}:${identity}`;
}
