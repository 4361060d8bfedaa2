import { showAlert } from '@/platform/alert';
import { failedUploads, type MediaState } from './mediaState';

/** Lets nothing go out incomplete unnoticed: true when no upload has failed or the user agrees. */
export function confirmWithoutFailed(state: MediaState): Promise<boolean> {
  const { length } = failedUploads(state);
  if (length === 0) return Promise.resolve(true);
  return new Promise((resolve) =>
    showAlert(
      'Не все вложения загружены',
      `Не загружено: ${length}. Продолжить без них?`,
      [
        { text: 'Отмена', style: 'cancel', onPress: () => resolve(false) },
        { text: 'Продолжить', onPress: () => resolve(true) },
      ],
      { cancelable: true, onDismiss: () => resolve(false) },
    ),
  );
}
