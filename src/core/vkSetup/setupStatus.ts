import type { GroupEntry, Settings } from '@/records/settings/settings';
import { normalizeGroupId } from '../community/communityIds';

/** The first step of the VK connection that is not done yet. */
export type SetupStep = 'personal_key' | 'community' | 'community_key' | 'done';

export type SetupStatus = {
  personalKey: boolean;
  personalKeyBroken: boolean;
  groups: number;
  groupsWithKey: number;
  groupsSkipped: number;
  /** The communities that still need a key. */
  pending: GroupEntry[];
  step: SetupStep;
  doneCount: 0 | 1 | 2 | 3;
};

export function setupStatus(settings: Settings | null | undefined): SetupStatus {
  const personalKey = Boolean(settings?.vk_token);
  const groups = settings?.groups ?? [];
  const keyless = groups.filter((group) => !group.community_token);
  const pending = keyless
    .filter((group) => !group.community_token_skipped)
    .map((group) => ({ ...group, group_id: normalizeGroupId(group.group_id) }));
  return {
    personalKey,
    personalKeyBroken: personalKey && Boolean(settings?.vk_token_invalid_at),
    groups: groups.length,
    groupsWithKey: groups.length - keyless.length,
    groupsSkipped: keyless.length - pending.length,
    pending,
    ...stage(personalKey, groups.length, pending.length),
  };
}

function stage(personalKey: boolean, groups: number, pending: number) {
  if (!personalKey) return { step: 'personal_key', doneCount: 0 } as const;
  if (!groups) return { step: 'community', doneCount: 1 } as const;
  if (pending) return { step: 'community_key', doneCount: 2 } as const;
  return { step: 'done', doneCount: 3 } as const;
}

/** The step of the connection wizard that follows the VK login. */
export function nextStepAfterLogin({
  groups,
  pending,
}: SetupStatus): Exclude<SetupStep, 'personal_key'> {
  if (!groups) return 'community';
  return pending.length ? 'community_key' : 'done';
}

/** The missing step that locks the features which need VK; a missing community key locks none. */
export function missingConnection(
  settings: Settings | null | undefined,
): 'personal_key' | 'community' | null {
  if (!settings) return null;
  const { step } = setupStatus(settings);
  return step === 'personal_key' || step === 'community' ? step : null;
}
