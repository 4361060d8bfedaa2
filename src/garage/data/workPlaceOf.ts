import { ownWorkPlace } from '@/post/unsaved/ownWorkPlace';
import type { WorkPlace } from '@/post/unsaved/unsavedWork';
import type { GarageApi } from './api/GarageApi';
import { sharedGarageWorkPlace } from './shared/sharedGarageDraftStorage';
import { sharedGarageApiLease } from './shared/withSharedGarageErrors';

/** For the account that is signed in now. */
export const personalWorkPlace = () => ownWorkPlace('creativity_draft_backup');

/** Where unsaved work for the client's garage is kept. */
export function workPlaceOf(api: GarageApi): WorkPlace {
  const lease = sharedGarageApiLease(api);
  return lease ? sharedGarageWorkPlace(lease) : personalWorkPlace();
}
