import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { getDeviceTimezone } from '@/platform/timeZone';
import { api } from '../api/api';
import { clientErrorStatus } from '../api/writeOutcome';
import {
  accountStorageKey,
  assertAccountSession,
  captureAccountSession,
} from '../session/accountSession';

export type TimezoneSync = 'unavailable' | 'unchanged' | 'sent' | 'rejected' | 'failed';

/** Sends the device's time zone to the service when it has changed since the last time. */
export async function syncDeviceTimezone(): Promise<TimezoneSync> {
  const session = captureAccountSession();
  const key = accountStorageKey('tz.lastSent', session.id);
  const timezone = getDeviceTimezone();
  if (!timezone) return 'unavailable';
  const last = await getDeviceItem(key).catch(warn('storage read failed'));
  assertAccountSession(session);
  if (last === timezone) return 'unchanged';

  let result: TimezoneSync = 'sent';
  try {
    await api.patch('/settings/timezone', { timezone }, { _anyReply: true });
  } catch (error) {
    assertAccountSession(session);
    if (!isValueRejected(error)) {
      warn('not delivered, tried again on return')(error);
      return 'failed';
    }
    warn('server refused the value')(error);
    result = 'rejected';
  }
  assertAccountSession(session);
  await setDeviceItem(key, timezone).catch(warn('storage write failed'));
  return result;
}

function isValueRejected(error: unknown): boolean {
  const status = clientErrorStatus(error);
  return status !== undefined && ![401, 403, 429].includes(status);
}

function warn(what: string) {
  return (error: unknown) => console.warn(`Timezone sync: ${what}`, (error as Error).message);
}
