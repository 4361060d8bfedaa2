import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useState } from 'react';
import {
  BUTTON_DISCONNECT,
  DISCONNECT_CONFIRM,
  DISCONNECT_TITLE,
} from '@/connect/login/vkLoginTexts';
import { api } from '@/core/api/api';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { disconnectInSettings } from '@/core/settings/saveSettings';
import { refreshSettings } from '@/core/settings/settings';
import { SETTINGS_KEY } from '@/core/settings/storedSettings';
import { showAlert } from '@/platform/dialogs/alert';
import { showConfirm } from '@/ui/showConfirm';

/** Disconnects the user's VK page from the account, after a confirmation. */
export function useVkDisconnect(onDone: () => void) {
  const queryClient = useQueryClient();
  const [isDisconnecting, setIsDisconnecting] = useState(false);

  async function run() {
    setIsDisconnecting(true);
    try {
      await disconnectInSettings(disconnect, findDisconnected);
      onDone();
      // Reloads the settings, so that open forms learn of it too.
      await refreshSettings().catch(() =>
        queryClient.invalidateQueries({ queryKey: SETTINGS_KEY }),
      );
    } catch (error) {
      if (!isCancel(error)) showAlert('Не получилось', failureText(error));
    }
    setIsDisconnecting(false);
  }

  return {
    isDisconnecting,
    async askToDisconnect() {
      const isAgreed = await showConfirm({
        title: DISCONNECT_TITLE,
        message: DISCONNECT_CONFIRM,
        yes: BUTTON_DISCONNECT,
        no: 'Остаться',
        isDestructive: true,
      });
      if (isAgreed) await run();
    },
  };
}

const disconnect = async () => {
  await api.post('/vk-connect/vkid/disconnect');
  return true;
};

const findDisconnected = async () => ((await refreshSettings()).vk_token ? undefined : true);

const failureText = (error: unknown) =>
  isOutcomeUnknown(error)
    ? 'Сервер не ответил, и неизвестно, отключилась ли страница ВКонтакте. Проверьте интернет и попробуйте ещё раз'
    : `Страница ВКонтакте не отключена. ${extractErrorMessage(error)}`;
