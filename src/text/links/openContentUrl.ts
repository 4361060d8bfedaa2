import { Linking } from 'react-native';
import { logFailure } from '@/core/errors/localLog';
import { showAlert } from '@/platform/dialogs/alert';
import { normalizeWebUrl } from './normalizeWebUrl';

export async function openContentUrl(address: string): Promise<void> {
  const url = normalizeWebUrl(address);
  if (!url) return;
  try {
    await Linking.openURL(url);
  } catch {
    logFailure('[ContentLink] Failed to open URL');
    showAlert(
      'Не удалось открыть ссылку',
      'Попробуйте скопировать адрес и открыть его в браузере.',
    );
  }
}
