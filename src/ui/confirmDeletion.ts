import { confirmUnchanged } from '@/core/api/confirmUnchanged';
import { showConfirm } from './showConfirm';

/**
 * Right before a record is deleted: asks if another device has changed it since the user has `seen` it. `load` resolves
 * with undefined when it is gone. `what` is the record in the question, as in "Заметку уже изменили".
 */
export const confirmDeletion = <Content>(
  what: string,
  seen: Content,
  load: () => Promise<Content | undefined>,
): Promise<Content> =>
  confirmUnchanged(
    seen,
    async () => (await load()) ?? seen,
    () =>
      showConfirm({
        title: `${what} уже изменили`,
        message: 'Удалить вместе с чужими правками?',
        yes: 'Удалить',
        isDestructive: true,
      }),
  );
