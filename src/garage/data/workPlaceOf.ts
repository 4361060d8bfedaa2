import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { unsavedKey } from '@/core/session/unsavedKeys';
import type { WorkPlace } from '@/post/unsaved/unsavedWork';
import type { GarageApi } from './GarageApi';
import { sharedGarageWorkPlace } from './shared/sharedGarageDraftStorage';
import { sharedGarageApiLease } from './shared/withSharedGarageErrors';

/** For the account that is signed in now. */
export function personalWorkPlace(): WorkPlace {
  const owner = captureAccountSession();
  return {
    key: unsavedKey('creativity_draft_backup'),
    isCurrent: () => isAccountSessionCurrent(owner),
  };
}

/** Where unsaved work for the client's garage is kept. */
export function workPlaceOf(api: GarageApi): WorkPlace {
  const lease = sharedGarageApiLease(api);
  return lease ? sharedGarageWorkPlace(lease) : personalWorkPlace();
}
