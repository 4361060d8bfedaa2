import { useEffect } from 'react';
import { create } from 'zustand';
import { resolveBaseUrl } from '@/core/api/serviceAddress';
import { accountIdentity } from '@/core/session/accountIdentity';
import {
  assertAccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
  subscribeAccountSession,
} from '@/core/session/accountSession';
import { useAuth } from '@/core/session/useAuth';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { runSerially } from '@/platform/store/runSerially';

type Preference = { enabled: boolean; busy: boolean; error?: string };

const LOAD_ERROR = 'Не удалось загрузить настройку. Автопрочтение отключено.';
const SAVE_ERROR = 'Не удалось сохранить настройку. Автопрочтение отключено.';

const LOADING: Preference = { enabled: false, busy: true };

/** The preferences of the signed-in account, by community. */
const usePreferences = create<Record<string, Preference | undefined>>(() => ({}));
subscribeAccountSession(() => usePreferences.setState({}, true));

const read = (groupId: string) => usePreferences.getState()[groupId] ?? LOADING;
const allowsReading = ({ enabled, busy, error }: Preference) => !enabled && !busy && !error;
const show = (groupId: string, preference: Preference) =>
  usePreferences.setState({ [groupId]: preference });

export const unreadPreferenceKey = (baseUrl: string, identity: string, groupId: string) =>
  [
    'messages_keep_unread_v1',
    encodeURIComponent(baseUrl),
    identity,
    encodeURIComponent(groupId),
  ].join(':');

/** The storage key belongs to the user and not to the session, so that his choice outlives a sign-out. */
async function findKey(groupId: string): Promise<string> {
  const identity = accountIdentity(useAuth.getState().accessToken);
  if (!identity) throw new Error('Nobody to keep the preference for');
  return unreadPreferenceKey(await resolveBaseUrl(), identity, groupId);
}

async function load(groupId: string) {
  const session = captureAccountSession();
  show(groupId, LOADING);
  try {
    const key = await findKey(groupId);
    const stored = await runSerially(key, () => getDeviceItem(key));
    assertAccountSession(session);
    if (![null, 'true', 'false'].includes(stored)) throw new Error('Invalid unread preference');
    show(groupId, { enabled: stored === 'true', busy: false });
  } catch {
    if (!isAccountSessionCurrent(session)) return;
    show(groupId, { enabled: false, busy: false, error: LOAD_ERROR });
  }
}

async function save(groupId: string, enabled: boolean) {
  const { busy, error } = read(groupId);
  if (busy || error) return;
  const session = captureAccountSession();
  show(groupId, { enabled, busy: true });
  let failure: string | undefined;
  try {
    const key = await findKey(groupId);
    await runSerially(key, () => setDeviceItem(key, String(enabled)));
  } catch {
    failure = SAVE_ERROR;
  }
  if (isAccountSessionCurrent(session)) show(groupId, { enabled, busy: false, error: failure });
}

/**
 * "Закрывать непрочитанным": whether reading a chat leaves its messages unread at VK. Any doubt, such as a
 * failed load, leaves them unread too.
 */
export function useKeepMessagesUnread(groupId: string) {
  const preference = usePreferences((all) => all[groupId]) ?? LOADING;
  useEffect(() => {
    if (!usePreferences.getState()[groupId]) void load(groupId);
  }, [groupId]);

  return {
    ...preference,
    setEnabled: (enabled: boolean) => void save(groupId, enabled),
    retry: () => void load(groupId),
    autoReadAllowed: allowsReading(preference),
    /** Returns the current value, because the switch can be pressed while a request runs. */
    canAutoRead: () => allowsReading(read(groupId)),
  };
}
