import { confirmUnchanged } from '@/core/api/confirmUnchanged';
import { isDeepEqual } from '@/core/isDeepEqual';
import { showConfirm } from './showConfirm';

/**
 * Right before a record is deleted: asks if another device has changed it since the user has `seen` it. `load` resolves
 * with undefined when it is gone. `what` is the record in the question, as in "Заметку уже изменили".
 */
export const confirmDeletion = <Content>(
  what: string,
  seen: Content,
  load: () => Promise<Content | undefined>,
): Promise<unknown> =>
  confirmUnchanged(
    load,
    (now) => now === undefined || isDeepEqual(now, seen),
    () =>
      showConfirm({
        title: `${what} уже изменили`,
        message: 'Удалить вместе с новыми правками?',
        yes: 'Удалить',
        isDestructive: true,
      }),
  );
