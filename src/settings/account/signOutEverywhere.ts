/*
 * Takes this phone's push token off and then posts the logout for all devices, both inside the
 * callback given to endSignIn. A cancelled request ends without a word; any other failure
 * registers the token again and shows a toast chosen by how the request failed.
 */
import { isCancel } from 'axios';
import { registerPushToken, unregisterPushToken } from '@/core/push/registration';
import { api } from '@/core/service/api';
import { arrived } from '@/core/service/arrivals';
import { isOutcomeUnknown, refusalStatus } from '@/core/service/outcome';
import { endSignIn } from '@/core/session/endSignIn';
import { useAuth } from '@/core/session/useAuth';
import { toast } from '@/core/toast';
import { readDone } from '@/records/settings/account';

/** Ends the sign-in on all devices, this one included; tells itself how it went. */
export async function signOutEverywhere(): Promise<void> {
  try {
    await endSignIn(async (config) => {
      // With the sign-in goes the leave to end this phone's notices.
      await unregisterPushToken(useAuth.getState().accessToken);
      arrived((await api.post('/auth/logout-all', undefined, config)).data, readDone);
    }, 'Вы вышли на всех устройствах');
  } catch (error) {
    if (isCancel(error)) return;
    // The token may already be gone when the logout fails, and this phone would then stay signed
    // in without notices.
    void registerPushToken();
    toast.error(failureText(error));
  }
}

function failureText(error: unknown): string {
  if (refusalStatus(error) === 404) {
    return 'Для этого нужно обновление сервера. Вход на устройствах не изменён.';
  }
  // An unknown outcome gets its own text, since the server may have done the logout before its
  // answer was lost.
  return isOutcomeUnknown(error)
    ? 'Сервер не ответил, и неизвестно, сбросился ли вход на устройствах. Проверьте интернет и повторите.'
    : 'Не удалось выйти на всех устройствах. Проверьте интернет и повторите.';
}
