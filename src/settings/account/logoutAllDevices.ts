/*
 * Ends the sessions on all devices in one request and handles its failure. Push is unregistered
 * before the request and registered again if that fails, since this phone may then still be signed
 * in.
 */
import { isCancel } from 'axios';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { clientErrorStatus, isOutcomeUnknown } from '@/core/api/writeOutcome';
import { registerPushToken, unregisterPushToken } from '@/core/push/registration';
import { endServerSession } from '@/core/session/endServerSession';
import { useAuth } from '@/core/session/useAuth';
import { toast } from '@/core/toast';
import { readDone } from '@/records/settings/account';

/** Signs out on all devices, this one included, and shows the outcome in a toast. */
export async function logoutAllDevices(): Promise<void> {
  try {
    // A throw inside this callback, from the request or from the check of its reply, leads to the
    // `catch` below.
    await endServerSession(async (config) => {
      // Unregister push first: afterwards the server no longer accepts the access token.
      await unregisterPushToken(useAuth.getState().accessToken);
      validateReply((await api.post('/auth/logout-all', undefined, config)).data, readDone);
    }, 'Вы вышли на всех устройствах');
  } catch (error) {
    // A cancelled attempt ends silently, with neither a toast nor a new push registration.
    if (isCancel(error)) return;
    // Undoes the unregistering above. It isn't awaited, so the error toast appears without delay.
    void registerPushToken();
    toast.error(failureText(error));
  }
}

function failureText(error: unknown): string {
  // 404 is told apart because it means that the server doesn't have this endpoint, so no device
  // was signed out.
  if (clientErrorStatus(error) === 404) {
    return 'Для этого нужно обновление сервера. Вход на устройствах не изменён.';
  }
  return isOutcomeUnknown(error)
    ? 'Сервер не ответил, и неизвестно, сбросился ли вход на устройствах. Проверьте интернет и повторите.'
    : 'Не удалось выйти на всех устройствах. Проверьте интернет и повторите.';
}
