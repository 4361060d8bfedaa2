import { isCancel } from 'axios';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { clientErrorStatus } from '@/core/api/writeOutcome';
import { captureAccountSession } from '@/core/session/accountSession';
import { useAuth } from '@/core/session/useAuth';
import { disconnectInSettings } from '@/core/settings/saveSettings';
import { fetchSettings } from '@/core/settings/settings';
import { toast } from '@/core/toast';
import { readDone } from '@/records/settings/account';

/**
 * Disconnects VK and all communities from the account, then signs out. Unsaved work stays on the phone,
 * as the same person is expected to sign in again and reconnect. Shows the outcome in a toast.
 */
export async function resetCredentials(): Promise<void> {
  try {
    await disconnectInSettings(reset, isReset);
  } catch (error) {
    if (!isCancel(error)) toast.error(failureText(error));
    return;
  }
  try {
    await useAuth.getState().logout({ keepsDrafts: true });
    toast.success('Подключение ВКонтакте сброшено. Войдите снова');
  } catch {
    toast.error(
      'Подключение ВК сброшено. Не удалось завершить выход: перезапустите приложение и войдите заново.',
    );
  }
}

const reset = async () => validateReply((await api.post('/vk-connect/vkid/reset')).data, readDone);

async function isReset() {
  // Read past the query cache: an open settings form would report the communities as removed by somebody
  // else.
  const { vk_token, groups } = await fetchSettings(captureAccountSession());
  return !vk_token && groups.length === 0 ? { ok: true as const } : undefined;
}

function failureText(error: unknown): string {
  const status = clientErrorStatus(error);
  if (status === 404) return 'Для сброса требуется обновление сервера. Подключение не изменено.';
  if (status === 403) return 'Сброс доступен только владельцу аккаунта.';
  return 'Не удалось подтвердить сброс. Проверьте интернет и повторите попытку.';
}
