import { useAskFirst } from '@/ui/useAskFirst';
import { TrashPage } from './TrashPage';
import {
  usePurgeAllTrash,
  usePurgeTrashItem,
  useRestoreTrash,
  useTrashList,
} from './trashRequests';
import { restoredText } from './trashTexts';

/** Everything that the account has deleted. Without `onBack` the screen around it leads back. */
export function TrashScreen({ onBack }: { onBack?: () => void }) {
  const askFirst = useAskFirst();
  const list = useTrashList();
  const { mutate: restore } = useRestoreTrash();
  const { mutate: purge } = usePurgeTrashItem();
  const { mutate: purgeAll } = usePurgeAllTrash();

  return (
    <TrashPage
      list={list}
      emptyText="Удалённые парсеры и новости появятся здесь"
      onBack={onBack}
      onRestore={(item) =>
        askFirst({ title: 'Восстановить?', message: restoredText(item), yes: 'Восстановить' }, () =>
          restore(item),
        )
      }
      onPurge={(item) =>
        askFirst(
          {
            title: 'Удалить навсегда?',
            message: 'Это действие нельзя отменить.',
            yes: 'Удалить',
            isDestructive: true,
          },
          () => purge(item),
        )
      }
      onPurgeAll={() =>
        askFirst(
          {
            title: 'Очистить корзину?',
            message: 'Элементы будут удалены навсегда.',
            yes: 'Очистить',
            isDestructive: true,
          },
          () => purgeAll(),
        )
      }
    />
  );
}
