import { useRestoreTrash, useTrashList } from '@/garage/data/trash';
import { useGarageLifetime } from '@/garage/data/useGarageLifetime';
import { askFirst } from '../actions/askFirst';
import { TrashPage } from './TrashPage';
import { restoredText } from './trashTexts';

/** What was deleted from the team's garage in force: it can come back, but not be destroyed from here. */
export function SharedGarageTrashScreen({ onBack }: { onBack: () => void }) {
  const isMounted = useGarageLifetime();
  const list = useTrashList();
  const { mutate: restore, isPending } = useRestoreTrash();

  return (
    <TrashPage
      list={list}
      emptyText="Удалённые записи группы появятся здесь"
      onBack={onBack}
      onRestore={(item) => {
        if (isPending) return;
        askFirst(
          { title: 'Восстановить?', message: restoredText(item), yes: 'Восстановить' },
          () => {
            if (isMounted.current) restore(item);
          },
        );
      }}
    />
  );
}
