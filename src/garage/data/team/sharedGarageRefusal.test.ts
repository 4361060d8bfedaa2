import { classifyRefusalCode } from './sharedGarageRefusal';

test.each([
  ['access_revoked', 403, 'access-ended'],
  ['scope_unavailable', 404, 'access-ended'],
  ['access_revoked', 500, undefined],
  ['access_revoked', 401, undefined],
  ['owner_use_personal', 409, 'use-personal'],
  ['feature_disabled', 500, 'use-personal'],
  ['ads_forbidden', 403, 'no-ads'],
  ['ads_forbidden', 409, 'told'],
  ['status_locked', 409, 'told'],
  ['content_unavailable', 404, 'content-gone'],
  ['version_conflict', 409, undefined],
  ['something_new', 403, undefined],
  [undefined, 403, undefined],
] as const)('%s with status %j means %j', (code, status, refusal) => {
  expect(classifyRefusalCode(code, status)).toBe(refusal);
});
