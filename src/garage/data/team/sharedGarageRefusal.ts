import { teamErrorCode, teamHttpStatus } from '@/team/data/teamErrors';

const TOLD_CODES = new Set([
  'ads_forbidden',
  'owner_connection',
  'status_locked',
  'duplicate',
  'groups_changed',
  'vk_failed',
  'story_failed',
  'story_expired',
  'story_exists',
  'invalid_file',
  'invalid_request',
  'rate_limited',
  'quota_exceeded',
  'action_forbidden',
]);

/**
 * What a team's refusal means for the garage. "access-ended": the right is gone; "use-personal": work
 * goes on in one's own garage; "no-ads" and "told": the user hears the service's text; "content-gone":
 * only the item is gone. None: the caller shows the failure itself.
 */
type SharedGarageRefusal = 'access-ended' | 'use-personal' | 'no-ads' | 'told' | 'content-gone';

export function classifyRefusalCode(
  code: string | undefined,
  status: number | undefined,
): SharedGarageRefusal | undefined {
  const isForbidden = status === 403;
  if (!code || status === 401) return undefined;
  if (code === 'access_revoked' || code === 'scope_unavailable') {
    return isForbidden || status === 404 ? 'access-ended' : undefined;
  }
  if (code === 'owner_use_personal' || code === 'feature_disabled') return 'use-personal';
  if (code === 'content_unavailable') return 'content-gone';
  if (code === 'ads_forbidden' && isForbidden) return 'no-ads';
  return TOLD_CODES.has(code) ? 'told' : undefined;
}

export const classifyRefusal = (error: unknown) =>
  classifyRefusalCode(teamErrorCode(error), teamHttpStatus(error));

export function endsSharedAccess(error: unknown): boolean {
  const refusal = classifyRefusal(error);
  return refusal === 'access-ended' || refusal === 'use-personal';
}
