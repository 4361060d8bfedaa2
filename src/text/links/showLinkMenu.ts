import { logFailure } from '@/core/errors/localLog';
import { writeClipboard } from '@/platform/clipboard';
import { showAlert } from '@/platform/dialogs/alert';
import { getUnnamedHost } from './getUnnamedHost';
import { normalizeWebUrl } from './normalizeWebUrl';

/** Shows a link's URL with a button to copy it. `onClose` always runs once, also when the URL is invalid. */
export function showLinkMenu(address: string, onClose?: () => void): void {
  const url = normalizeWebUrl(address);
  if (!url) {
    onClose?.();
    return;
  }
  const copy = () => {
    onClose?.();
    writeClipboard(url).catch(() => {
      logFailure('[ContentLink] Failed to copy URL');
      showAlert('Не удалось скопировать ссылку');
    });
  };
  showAlert(
    'Ссылка',
    `${url}${getUnnamedHost(url, url) ?? ''}`,
    [
      { text: 'Отмена', style: 'cancel', onPress: onClose },
      { text: 'Копировать ссылку', onPress: copy },
    ],
    { cancelable: true, onDismiss: onClose },
  );
}
