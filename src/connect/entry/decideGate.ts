import { type SetupStep, setupStatus } from '@/core/vkSetup/setupStatus';
import type { Settings } from '@/records/settings/settings';

export type EntryGateDecision = {
  show: 'main' | 'flow';
  /** The wizard's first step. */
  startStep?: SetupStep;
  /** Remember on this device that the account needs no wizard. */
  setFlagTrue?: boolean;
};

/**
 * Decides whether an account starts with the setup wizard. `flag` is stored on the device: "true" after
 * the wizard, "false" after VK was disconnected, null if the device doesn't know the account. Without
 * settings nothing counts as connected.
 */
export function decideGate(flag: string | null, settings: Settings | null): EntryGateDecision {
  if (flag === 'true') return { show: 'main' };
  const { personalKey, step } = setupStatus(settings);
  const isDone = flag === 'false' ? step === 'done' : personalKey;
  return isDone ? { show: 'main', setFlagTrue: true } : { show: 'flow', startStep: step };
}
