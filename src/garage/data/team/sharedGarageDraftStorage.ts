import { getDraftKey } from '@/core/session/draftKeys';
import type { DraftStore } from '@/drafts/draftStore';
import { isSharedGarageLeaseCurrent } from './sharedGarageAccess';
import type { SharedGarageLease } from './sharedGarageLease';

/**
 * Where unsaved work for a team's garage is kept, for as long as the access lasts. Call it while the lease's account
 * is signed in: the key names that account.
 */
export const teamDraftStore = (lease: SharedGarageLease): DraftStore => ({
  key: getDraftKey(`creativity_shared_draft_backup:${lease.scopeKey}`),
  isCurrent: () => isSharedGarageLeaseCurrent(lease),
});
