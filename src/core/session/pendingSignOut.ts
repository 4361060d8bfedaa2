import { logFailure } from '@/core/errors/localLog';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { type AccountSession, accountStorageKey } from './accountSession';

// Set while "sign out everywhere" or "delete account" is under way. If its reply is lost, the next request gets a
// 401; this mark, stored on the device, tells that the user asked for it, and holds the text to show then.

const getStorageKey = ({ id }: AccountSession) => accountStorageKey('end_chosen', id);

/** Never fails: a full phone must not keep anybody from signing out. */
export const markSignOutPending = (session: AccountSession, text: string) =>
  setDeviceItem(getStorageKey(session), text).catch(warn);

export const readPendingSignOut = (session: AccountSession) =>
  getDeviceItem(getStorageKey(session)).catch(() => null);

export const clearPendingSignOut = (session: AccountSession) =>
  deleteDeviceItem(getStorageKey(session)).catch(warn);

const warn = (error: Error) => logFailure('Pending sign-out not noted:', error);
