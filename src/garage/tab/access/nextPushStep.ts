import { toTeamGarageId } from '@/garage/data/scope/garageScope';
import type { SharedGaragePushIntent } from '@/garage/data/team/sharedGaragePushIntent';

/** What the garage shows now. */
export type GarageNow = {
  isTabActive: boolean;
  /** The choice of the garage is still loading. */
  checking: boolean;
  selectedId: string | null;
  /** An editor or another overlay covers the list. */
  isCovered: boolean;
  /** The ids of all communities that can be chosen. */
  groupIds: readonly string[];
};

export type PushStep = 'wait' | 'check' | 'leave' | 'load' | 'drop';

export const sharedGaragePushScopeKey = ({ target }: Pick<SharedGaragePushIntent, 'target'>) =>
  toTeamGarageId(target.workspaceId, target.communityId);

/**
 * What to do next about a tapped notification. It is dropped as soon as the user does something else in the garage,
 * or leaves it.
 */
export function nextPushStep(intent: SharedGaragePushIntent, now: GarageNow): PushStep {
  const { phase, origin } = intent;
  const { isTabActive, checking, selectedId, isCovered, groupIds } = now;
  const targetId = sharedGaragePushScopeKey(intent);
  if (phase === 'new') return isTabActive && !checking ? 'check' : 'wait';
  if (!isTabActive) return 'drop';
  if (phase === 'selected') {
    if (selectedId === targetId) return 'load';
    return selectedId === origin?.selectedId ? 'wait' : 'drop';
  }
  const hasMovedOn = selectedId !== origin?.selectedId || (isCovered && !origin.isCovered);
  if (hasMovedOn) return 'drop';
  // The list of communities follows the check a moment later.
  return phase === 'allowed' && groupIds.includes(targetId) ? 'leave' : 'wait';
}
