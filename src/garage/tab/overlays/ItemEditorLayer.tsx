/*
 * Shows the detail editor for the item held as `editingItem` in the tab state, and nothing while
 * that is null. The layer picks the copy of the item to show and holds the trash notice; the inner
 * component wires back and delete, which both end by clearing `editingItem` and so take the editor
 * off the screen.
 */
import { GarageDetailSession } from '@/editor/GarageDetailSession';
import { useDeleteGarageItem } from '@/garage/data/writes/useDeleteGarageItem';
import { useGarageTrashNotice } from '@/garage/data/writes/useGarageTrashNotice';
import { LeaveQuestionsProvider } from '@/navigation/leaveQuestion';
import type { GarageItem } from '@/records/posts/garage';
import { OpenedPage } from '@/ui/layout/OpenedPage';
import { useGarageTab, useGarageTabStore } from '../garageTabState';
import { editorQuestions } from './leaveQuestions';
import { useLeaveEditors } from './useLeaveEditors';

type Props = { items: GarageItem[] | undefined };

/** The editor of a post, over the garage. */
export function ItemEditorLayer({ items }: Props) {
  const opened = useGarageTab((state) => state.editingItem);
  const { openTrashFromNotice } = useLeaveEditors();
  // Here and not in the editor, which closes before the post has reached the trash.
  const tellTrashed = useGarageTrashNotice(openTrashFromNotice);
  if (!opened) return null;
  // The copy from the list wins, so a reloaded list reaches the open editor. The stored one serves
  // while `items` is undefined or doesn't hold the id.
  const item = items?.find(({ id }) => id === opened.id) ?? opened;
  return (
    <LeaveQuestionsProvider value={editorQuestions}>
      <ItemEditor key={item.id} item={item} onTrashed={tellTrashed} />
    </LeaveQuestionsProvider>
  );
}

type EditorProps = { item: GarageItem; onTrashed: (count: number) => void };

function ItemEditor({ item, onTrashed }: EditorProps) {
  const tab = useGarageTabStore();
  const { mutate: remove } = useDeleteGarageItem(onTrashed);
  const close = () => tab.setState({ editingItem: null });
  return (
    <OpenedPage>
      <GarageDetailSession
        item={item}
        onBack={close}
        onDelete={(id, hard, rev) => {
          // `close` writes to the store directly, past `editorQuestions`, so a delete doesn't ask
          // about unsaved edits here.
          remove({ id, hard, rev, discardsEdits: true });
          close();
        }}
      />
    </OpenedPage>
  );
}
