import { captureAccountSession, changeAccountSession } from '@/core/session/accountSession';
import { generateUuidv7 } from '@/records/idsAndTimes';
import {
  authorizeSharedGarageScope,
  beginSharedGarageVerification,
  captureSharedGarageLease,
  clearSharedGarageOverrides,
  getSharedGarageAccessSnapshot,
  isSharedGarageLeaseCurrent,
  reportSharedGarageEvent,
  type SharedGarageEvent,
  setSharedGarageOverride,
  subscribeSharedGarageEvents,
} from './sharedGarageAccess';
import { registerSharedGarageDraft } from './sharedGarageDrafts';

let scope: string;
let events: SharedGarageEvent[];
let unsubscribe: () => void;
beforeEach(() => {
  scope = `shared:${generateUuidv7()}:1`;
  events = [];
  unsubscribe = subscribeSharedGarageEvents((event) => events.push(event));
});
afterEach(() => unsubscribe());

const revoke = (lease = captureSharedGarageLease(scope)) =>
  reportSharedGarageEvent(lease, { type: 'revoke', reason: 'access' });

test('only a check that began after the revocation brings access back, as a new grant', () => {
  const lease = captureSharedGarageLease(scope);
  expect(authorizeSharedGarageScope(scope, beginSharedGarageVerification())).toEqual(lease);
  const early = beginSharedGarageVerification();
  expect([revoke(lease), revoke(lease)]).toEqual([true, false]);
  expect(events).toHaveLength(1);
  expect(authorizeSharedGarageScope(scope, early)).toBeNull();
  expect(isSharedGarageLeaseCurrent(captureSharedGarageLease(scope))).toBe(false);

  const renewed = authorizeSharedGarageScope(scope, beginSharedGarageVerification());
  expect(renewed && isSharedGarageLeaseCurrent(renewed)).toBe(true);
  expect(isSharedGarageLeaseCurrent(lease)).toBe(false);
  expect(authorizeSharedGarageScope(scope, early)).toBeNull();
});

test('nothing of an account that was left counts any more', () => {
  const lease = captureSharedGarageLease(scope);
  const check = beginSharedGarageVerification();
  registerSharedGarageDraft(lease, { getOwnText: () => 'Текст прежнего аккаунта' });
  changeAccountSession(generateUuidv7());
  expect(isSharedGarageLeaseCurrent(lease)).toBe(false);
  expect(revoke(lease)).toBe(false);
  expect(authorizeSharedGarageScope(scope, check)).toBeNull();
  expect(captureSharedGarageLease(scope).account).toBe(captureAccountSession());
});

test.each([
  ['  Мой текст\n', '  Мой текст\n'],
  [' \n ', ''],
])('the editor hands over %j as %j', (written, handed) => {
  const lease = captureSharedGarageLease(scope);
  const leaveOlder = registerSharedGarageDraft(lease, { getOwnText: () => 'прежний' });
  registerSharedGarageDraft(lease, { getOwnText: () => written });
  leaveOlder();
  revoke(lease);
  expect(events[0]?.ownText).toBe(handed);
});

test('a refused ad counts until a profile that was asked for later says otherwise', () => {
  const lease = captureSharedGarageLease(scope);
  const forbidden = () => getSharedGarageAccessSnapshot(lease).adsForbidden;
  const before = getSharedGarageAccessSnapshot(lease).overrideSequence;
  setSharedGarageOverride(lease, 'ads');
  clearSharedGarageOverrides(lease, before);
  expect(forbidden()).toBe(true);
  clearSharedGarageOverrides(lease, getSharedGarageAccessSnapshot(lease).overrideSequence);
  expect(forbidden()).toBe(false);
});
