import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { type AccountSession, accountStorageKey } from './accountSession';

// While the service is asked to end a sign-in, its refusal of it is what the user chose. That is noted on the
// device, because the answer can get lost together with the app. The note says what to tell the user then.

const keyOf = ({ id }: AccountSession) => accountStorageKey('end_chosen', id);

export const markSignOutPending = (session: AccountSession, text: string) =>
  setDeviceItem(keyOf(session), text);

export const readPendingSignOut = (session: AccountSession) =>
  getDeviceItem(keyOf(session)).catch(() => null);

export const clearPendingSignOut = (session: AccountSession) => deleteDeviceItem(keyOf(session));
