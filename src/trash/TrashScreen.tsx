import type { TrashItem } from '@/records/posts/trash';
import { useConfirm } from '@/ui/useConfirm';
import { TrashPage } from './TrashPage';
import { usePurgeAllTrash, usePurgeTrashItem } from './trashRequests';

/** Everything that the account has deleted. */
export function TrashScreen({ onBack }: { onBack?: () => void }) {
  const askFirst = useConfirm();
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
      emptyText="Удалённые парсеры и новости появятся здесь"
      onBack={onBack}
      onPurge={askToPurge}
      onPurgeAll={askToPurgeAll}
    />
  );
}
