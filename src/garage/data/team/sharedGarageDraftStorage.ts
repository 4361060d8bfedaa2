import { getDraftKey } from '@/core/session/draftKeys';
import type { DraftStore } from '@/drafts/draftStore';
import { getDeviceKeys } from '@/platform/store/deviceStore';
import { isSharedGarageLeaseCurrent } from './sharedGarageAccess';
import type { SharedGarageLease } from './sharedGarageLease';

/**
 * Where unsaved work for a team's garage is kept, for as long as the access lasts. Call it while the lease's account
 * is signed in: the key names that account.
 */
export const teamDraftStore = (lease: SharedGarageLease): DraftStore => ({
  key: toStoreKey(lease.scopeKey),
  isCurrent: () => isSharedGarageLeaseCurrent(lease),
});

const toStoreKey = (scopeKey: string) => getDraftKey(`creativity_shared_draft_backup:${scopeKey}`);

/** The `scopeKey` of each team's garage for which the account has unsaved work on this device. */
export async function findTeamsWithDrafts(): Promise<string[]> {
  const [start = '', end = ''] = toStoreKey('*').split('*');
  const stores = (await getDeviceKeys()).map((key) => key.split('/')[0] ?? '');
  const own = stores.filter((key) => key.startsWith(start) && key.endsWith(end));
  return [...new Set(own)].map((key) => key.slice(start.length, -end.length));
}
