import { logFailure } from '@/core/errors/localLog';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { getDeviceTimezone } from '@/platform/timeZone';
import { api } from '../api/api';
import { clientErrorStatus } from '../api/writeOutcome';
import {
  type AccountSession,
  accountStorageKey,
  assertAccountSession,
} from '../session/accountSession';

type TimezoneSync = 'unavailable' | 'unchanged' | 'sent' | 'rejected' | 'failed';

/**
 * What was sent last in this run, and what it replaced. The service may go on telling the old zone: a moment longer, or
 * for good, because a zone can have two names, such as "Europe/Kiev" and "Europe/Kyiv", which Android takes for two.
 */
let latest:
  | { session: AccountSession; timezone: string; replaced: string | null; isRunning: boolean }
  | undefined;

/**
 * Sends the device's time zone to the service unless it is the account's, whose greetings and statistics follow it:
 * another phone may have sent its own since.
 */
export async function syncDeviceTimezone(
  accountTimezone: string | null,
  session: AccountSession,
): Promise<TimezoneSync> {
  const timezone = getDeviceTimezone();
  if (!timezone) return 'unavailable';
  if (accountTimezone === timezone) {
    latest = undefined;
    return 'unchanged';
  }
  if (latest?.session === session && latest.timezone === timezone) {
    if (latest.isRunning || !accountTimezone || accountTimezone === latest.replaced) {
      return 'unchanged';
    }
  }

  const sent = { session, timezone, replaced: accountTimezone, isRunning: true };
  latest = sent;
  const refusedKey = accountStorageKey('tz.refused', session.id);
  try {
    const refused = await getDeviceItem(refusedKey).catch(warn('storage read failed'));
    assertAccountSession(session);
    if (refused === timezone) return 'unchanged';
    await api.patch(
      '/settings/timezone',
      { timezone },
      { _anyReply: true, _accountSession: session },
    );
    assertAccountSession(session);
    return 'sent';
  } catch (error) {
    assertAccountSession(session);
    if (!isValueRejected(error)) {
      latest = undefined;
      warn('not delivered, tried again with the next settings')(error);
      return 'failed';
    }
    warn('server refused the value')(error);
    await setDeviceItem(refusedKey, timezone).catch(warn('storage write failed'));
    return 'rejected';
  } finally {
    sent.isRunning = false;
  }
}

function isValueRejected(error: unknown): boolean {
  const status = clientErrorStatus(error);
  return status !== undefined && ![401, 403, 429].includes(status);
}

function warn(what: string) {
  return (error: unknown) => logFailure(`Timezone sync: ${what}`, error);
}
