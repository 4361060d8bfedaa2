import { showConfirm } from '@/ui/showConfirm';
import { failedUploads, type MediaState } from './mediaState';

/** Lets nothing go out incomplete unnoticed: true when no upload has failed or the user agrees. */
export function confirmWithoutFailed(state: MediaState): Promise<boolean> {
  const { length } = failedUploads(state);
  if (length === 0) return Promise.resolve(true);
  return showConfirm({
    title: 'Не все вложения загружены',
    message: `Не загружено: ${length}. Продолжить без них?`,
    yes: 'Продолжить',
  });
}
