import { useAskFirst } from '@/ui/useAskFirst';
import { TrashPage } from './TrashPage';
import { useRestoreTrash, useTrashList } from './trashRequests';
import { restoredText } from './trashTexts';

/** What was deleted from the team's garage in force: it can come back, but not be destroyed from here. */
export function SharedGarageTrashScreen({ onBack }: { onBack: () => void }) {
  const askFirst = useAskFirst();
  const list = useTrashList();
  const { mutate: restore, isPending } = useRestoreTrash();

  return (
    <TrashPage
      list={list}
      emptyText="Удалённые записи группы появятся здесь"
      onBack={onBack}
      onRestore={(item) => {
        if (isPending) return;
        askFirst({ title: 'Восстановить?', message: restoredText(item), yes: 'Восстановить' }, () =>
          restore(item),
        );
      }}
    />
  );
}
