import { createEvent } from '@/core/events/createEvent';
import {
  type AccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
} from '@/core/session/accountSession';
import { takeSharedGarageDraft } from './sharedGarageDrafts';
import type { SharedGarageLease } from './sharedGarageLease';

/** Access to one team garage in one account session. A change replaces the record. */
export type SharedGarageAccessState = {
  /** The current grant: changes when access ends and when it comes back. */
  readonly epoch: number;
  readonly revoked: boolean;
  /** The service refused an ad here, whatever the profile says. */
  readonly adsForbidden: boolean;
  readonly overrideSequence: number;
  readonly revokedSequence: number;
};

/** A check of the team's membership, as of its start. */
export type SharedGarageVerification = {
  readonly account: AccountSession;
  readonly sequence: number;
};

type SharedGarageReport = {
  type: 'revoke' | 'fallback' | 'detail' | 'content-unavailable';
  reason?: 'access' | 'focus' | 'silent';
  detail?: string;
  itemId?: string;
};

export type SharedGarageEvent = SharedGarageReport & {
  id: number;
  lease: SharedGarageLease;
  /** What the user had written and not saved when access ended. */
  ownText: string;
  /** The id of the draft that holds it. */
  ownId?: string;
};

// Epochs, verifications, overrides and revocations are all numbered here: whether a check began
// before or after a revocation shows in its number.
let lastNumber = 0;
const nextNumber = () => {
  lastNumber += 1;
  return lastNumber;
};

const states = new Map<string, SharedGarageAccessState>();
const accessChanges = createEvent();
const events = createEvent<[SharedGarageEvent]>();

const stateKey = (scopeKey: string, { id, generation }: AccountSession) =>
  [id, generation, scopeKey].join(':');

function getAccessState(scopeKey: string, account: AccountSession): SharedGarageAccessState {
  const key = stateKey(scopeKey, account);
  const known = states.get(key);
  if (known) return known;
  const opened: SharedGarageAccessState = {
    epoch: nextNumber(),
    revoked: false,
    adsForbidden: false,
    overrideSequence: 0,
    revokedSequence: 0,
  };
  states.set(key, opened);
  return opened;
}

function updateAccessState(
  scopeKey: string,
  account: AccountSession,
  changes: Partial<SharedGarageAccessState>,
) {
  states.set(stateKey(scopeKey, account), { ...getAccessState(scopeKey, account), ...changes });
}

export function captureSharedGarageLease(
  scopeKey: string,
  account: AccountSession = captureAccountSession(),
): SharedGarageLease {
  return { scopeKey, account, epoch: getAccessState(scopeKey, account).epoch };
}

export function getSharedGarageAccessSnapshot({
  scopeKey,
  account,
}: SharedGarageLease): SharedGarageAccessState {
  return getAccessState(scopeKey, account);
}

export function isSharedGarageLeaseCurrent(lease: SharedGarageLease): boolean {
  if (!isAccountSessionCurrent(lease.account)) return false;
  const { revoked, epoch } = getSharedGarageAccessSnapshot(lease);
  return !revoked && epoch === lease.epoch;
}

export function beginSharedGarageVerification(
  account: AccountSession = captureAccountSession(),
): SharedGarageVerification {
  return { account, sequence: nextNumber() };
}

/** Opens the scope that a check found allowed; a check older than the latest revocation can't. */
export function authorizeSharedGarageScope(
  scopeKey: string,
  { account, sequence }: SharedGarageVerification,
): SharedGarageLease | null {
  if (!isAccountSessionCurrent(account)) return null;
  const { revoked, revokedSequence } = getAccessState(scopeKey, account);
  if (sequence <= revokedSequence) return null;
  if (revoked) {
    updateAccessState(scopeKey, account, {
      epoch: nextNumber(),
      revoked: false,
      adsForbidden: false,
      overrideSequence: 0,
    });
    accessChanges.fire();
  }
  return captureSharedGarageLease(scopeKey, account);
}

/** Tells the screens what the service said; false when the lease had ended before. */
export function reportSharedGarageEvent(
  lease: SharedGarageLease,
  report: SharedGarageReport,
): boolean {
  if (!isSharedGarageLeaseCurrent(lease)) return false;
  const ends = report.type === 'revoke' || report.type === 'fallback';
  const own = ends ? revoke(lease) : { ownText: '' };
  events.fire({ ...report, ...own, id: nextNumber(), lease });
  return true;
}

/** Ends access and returns what an editor had not saved. */
function revoke(lease: SharedGarageLease) {
  const own = takeSharedGarageDraft(lease);
  const sequence = nextNumber();
  updateAccessState(lease.scopeKey, lease.account, {
    epoch: sequence,
    revoked: true,
    revokedSequence: sequence,
  });
  accessChanges.fire();
  return own;
}

export function setSharedGarageOverride(lease: SharedGarageLease, _override: 'ads'): void {
  if (!isSharedGarageLeaseCurrent(lease)) return;
  updateAccessState(lease.scopeKey, lease.account, {
    overrideSequence: nextNumber(),
    adsForbidden: true,
  });
  accessChanges.fire();
}

/** Lifts the override, unless it is newer than `sequence`. */
export function clearSharedGarageOverrides(lease: SharedGarageLease, sequence: number): void {
  if (!isSharedGarageLeaseCurrent(lease)) return;
  const { adsForbidden, overrideSequence } = getSharedGarageAccessSnapshot(lease);
  if (!adsForbidden || sequence < overrideSequence) return;
  updateAccessState(lease.scopeKey, lease.account, { adsForbidden: false });
  accessChanges.fire();
}

export const subscribeSharedGarageAccess = accessChanges.listen;

export const subscribeSharedGarageEvents = events.listen;
