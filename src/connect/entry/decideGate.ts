import { type SetupStep, setupStatus } from '@/core/vkSetup/setupStatus';
import type { Settings } from '@/records/settings/settings';

export type EntryGateDecision = {
  show: 'main' | 'flow';
  /** Where the wizard begins. */
  startStep?: SetupStep;
  /** The question is settled for this account on this device. */
  setFlagTrue?: boolean;
};

/**
 * What an account meets first. `flag` is "true" once the wizard is done with, "false" after the account
 * gave VK up, and missing on a device that has not seen it; without settings nothing counts as connected.
 */
export function decideGate(flag: string | null, settings: Settings | null): EntryGateDecision {
  if (flag === 'true') return { show: 'main' };
  const { personalKey, step } = setupStatus(settings);
  const isDone = flag === 'false' ? step === 'done' : personalKey;
  return isDone ? { show: 'main', setFlagTrue: true } : { show: 'flow', startStep: step };
}
