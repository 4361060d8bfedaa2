import { getKnown } from '@/records/recordReader';
import type { Settings } from '@/records/settings/settings';

export type VkAuthState = 'none' | 'blocked' | 'relogin' | 'invalid' | 'vkid' | 'legacy';

/** The state of the user's VK login, which the settings show. */
export function vkAuthState(settings: Settings | null | undefined): VkAuthState {
  if (!settings?.vk_token) return 'none';
  const { vk_token_invalid_at, vk_token_invalid_reason: reason, vk_auth } = settings;
  if (vk_token_invalid_at) {
    return reason === 'blocked' || reason === 'relogin' ? reason : 'invalid';
  }
  const kind = vk_auth?.kind ?? 'legacy';
  // With a key there is a login, also one of a kind that only a newer version knows.
  return getKnown({ none: 'none', legacy: 'legacy' } as const, kind) ?? 'vkid';
}
