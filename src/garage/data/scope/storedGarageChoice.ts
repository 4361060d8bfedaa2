import { logFailure } from '@/core/errors/localLog';
import { getDraftKey } from '@/core/session/draftKeys';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';

/**
 * The key under which the garage that the account has chosen is stored on this device. The choice stays as long as the
 * drafts that were begun there.
 */
export const getGarageChoiceKey = () => getDraftKey('garage_scope');

export const readGarageChoice = (key: string): Promise<string | null> =>
  getDeviceItem(key).catch((error: Error) => {
    logFailure('Garage: failed to restore scope:', error);
    return null;
  });

export const storeGarageChoice = (key: string, id: string): Promise<void> => setDeviceItem(key, id);
