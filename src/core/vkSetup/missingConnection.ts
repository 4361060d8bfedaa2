import { setupStatus } from '@/core/vkSetup/setupStatus';
import type { Settings } from '@/records/settings/settings';

/** What locks the features that need VK; a missing community key locks none. */
export function missingConnection(
  settings: Settings | null | undefined,
): 'personal_key' | 'community' | null {
  if (!settings) return null;
  const { step } = setupStatus(settings);
  return step === 'personal_key' || step === 'community' ? step : null;
}
