import { getDraftKey } from '@/core/session/draftKeys';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';

/**
 * The key under which the garage that the account has chosen is stored on this device. The choice stays as long as the
 * drafts that were begun there.
 */
export const getGarageChoiceKey = () => getDraftKey('garage_scope');

export const readGarageChoice = (key: string): Promise<string | null> =>
  getDeviceItem(key).catch((error: Error) => {
    console.warn('Garage: failed to restore scope:', error.message);
    return null;
  });

export const storeGarageChoice = (key: string, id: string): Promise<void> => setDeviceItem(key, id);
