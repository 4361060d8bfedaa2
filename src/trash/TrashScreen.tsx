import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { TrashItem } from '@/records/posts/trash';
import { useConfirm } from '@/ui/useConfirm';
import { TrashPage } from './TrashPage';
import { usePurgeAllTrash, usePurgeTrashItem } from './trashRequests';

/** What was deleted from the garage; in one's own also the parsers. */
export function TrashScreen({ onBack }: { onBack?: () => void }) {
  const askFirst = useConfirm();
  const { canPurgeTrash } = useGarageEnv();
  const { mutate: purge } = usePurgeTrashItem();
  const { mutate: purgeAll } = usePurgeAllTrash();

  const askToPurge = (item: TrashItem) =>
    askFirst(
      {
        title: 'Удалить навсегда?',
        message: 'Это действие нельзя отменить.',
        yes: 'Удалить',
        isDestructive: true,
      },
      () => purge(item),
    );
  const askToPurgeAll = () =>
    askFirst(
      {
        title: 'Очистить корзину?',
        message: 'Элементы будут удалены навсегда.',
        yes: 'Очистить',
        isDestructive: true,
      },
      () => purgeAll(),
    );

  return (
    <TrashPage
      emptyText={`Удалённые ${canPurgeTrash ? 'парсеры и новости' : 'записи группы'} появятся здесь`}
      onBack={onBack}
      onPurge={canPurgeTrash ? askToPurge : undefined}
      onPurgeAll={canPurgeTrash ? askToPurgeAll : undefined}
    />
  );
}
