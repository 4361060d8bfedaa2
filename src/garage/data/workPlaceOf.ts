import {
  type AccountSession,
  accountStorageKey,
  captureAccountSession,
  isAccountSessionCurrent,
} from '@/core/session/accountSession';
import type { WorkPlace } from '@/post/unsaved/unsavedWork';
import type { GarageApi } from './GarageApi';
import { sharedGarageWorkPlace } from './shared/sharedGarageDraftStorage';
import { sharedGarageApiLease } from './shared/withSharedGarageErrors';

export const personalWorkPlace = (owner: AccountSession): WorkPlace => ({
  key: accountStorageKey('@creativity_draft_backup', owner.id),
  isCurrent: () => isAccountSessionCurrent(owner),
});

/** Where unsaved work for the client's garage is kept. */
export function workPlaceOf(api: GarageApi): WorkPlace {
  const lease = sharedGarageApiLease(api);
  return lease ? sharedGarageWorkPlace(lease) : personalWorkPlace(captureAccountSession());
}
