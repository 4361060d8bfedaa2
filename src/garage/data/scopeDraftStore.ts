import type { DraftStore } from '@/drafts/draftStore';
import { accountDraftStore } from '@/drafts/draftStore';
import type { GarageApi } from './api/GarageApi';
import { teamDraftStore } from './team/sharedGarageDraftStorage';
import { sharedGarageApiLease } from './team/withSharedGarageErrors';

/** For the account that is signed in now. */
export const personalDraftStore = () => accountDraftStore('creativity_draft_backup');

/** Where unsaved work for the client's garage is kept. */
export function scopeDraftStore(api: GarageApi): DraftStore {
  const lease = sharedGarageApiLease(api);
  return lease ? teamDraftStore(lease) : personalDraftStore();
}
