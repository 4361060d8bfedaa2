import { toast } from '@/core/toast';
import { hasUnsavedEdits } from '@/editor/session/acquireEditSession';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { scopeKey } from '@/garage/data/scope/garageScope';
import { ITEM_CHANGED_TEXT } from '@/garage/data/writes/tellWriteError';
import { useBatchDeleteGarage } from '@/garage/data/writes/useBatchDeleteGarage';
import {
  type TrashedCallback,
  useDeleteGarageItem,
} from '@/garage/data/writes/useDeleteGarageItem';
import { useSendGarageNow } from '@/garage/data/writes/useGaragePublication';
import { useUpdateGarage } from '@/garage/data/writes/useUpdateGarage';
import { withCommunity } from '@/post/group/withCommunity';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import { useConfirm } from '@/ui/useConfirm';
import { NO_SELECTION, toggled, useGarageTabStore } from '../garageTabState';
import { deleteAllDialog, deleteSelectedDialog } from '../rows/deleteDialogs';
import type { useGarageRights } from './useGarageRights';

/** Sending, deleting, moving in time and selecting. What a question allows is checked again after the answer. */
export function useItemActions(
  rights: ReturnType<typeof useGarageRights>,
  onTrashed: TrashedCallback,
  reload: () => void,
) {
  const tab = useGarageTabStore();
  const scope = useGarageScope();
  const askFirst = useConfirm();
  const { mutate: send } = useSendGarageNow();
  const { mutate: update } = useUpdateGarage();
  const { mutate: remove } = useDeleteGarageItem(onTrashed);
  const { mutate: removeAll } = useBatchDeleteGarage(onTrashed);

  /** What may have gone out by itself is looked at first, or it would go out twice. */
  function isOutdated(id: string): boolean {
    if (!rights.mayBeOut(id)) return false;
    toast.info(ITEM_CHANGED_TEXT);
    reload();
    return true;
  }

  const maySend = (id: string) => rights.canPublish() && rights.canActOnItem(id) && !isOutdated(id);

  function removeMany(
    ids: string[],
    dialogFor: (count: number, isTrashOn: boolean) => { title: string; message: string },
  ) {
    if (ids.length === 0) return;
    const isTrashOn = rights.isTrashOn();
    const dialog = dialogFor(ids.length, isTrashOn);
    askFirst({ ...dialog, yes: 'Удалить', isDestructive: true }, () => {
      removeAll({ ids: rights.selectable(ids), hard: !isTrashOn });
      tab.setState(NO_SELECTION);
    });
  }

  return {
    onSendNow(id: string, isRetry: boolean) {
      if (!maySend(id)) return;
      const action = rights.actionOf(id);
      const place = rights.placeOf(id);
      const message = hasUnsavedEdits(scopeKey(scope), id)
        ? 'Пост будет отправлен немедленно, без несохранённых правок: они открыты на другой вкладке.'
        : 'Пост будет отправлен немедленно.';
      askFirst(
        {
          title: isRetry ? 'Повторить сейчас?' : 'Отправить сейчас?',
          message: withCommunity(message, place),
          yes: isRetry ? 'Повторить' : 'Отправить',
        },
        () => {
          if (!maySend(id)) return;
          if (rights.placeOf(id) === place) send(action);
          else toast.info(ITEM_CHANGED_TEXT);
        },
      );
    },

    onDelete(id: string) {
      if (!rights.canActOnItem(id)) return;
      if (rights.isTrashOn()) {
        remove({ id, hard: false });
        return;
      }
      askFirst(
        {
          title: 'Удалить навсегда?',
          message: 'Корзина отключена. Действие необратимо.',
          yes: 'Удалить',
          isDestructive: true,
        },
        () => {
          if (rights.canActOnItem(id)) remove({ id, hard: true });
        },
      );
    },

    onUpdate(id: string, patch: GarageUpdate) {
      if (!rights.canActOnItem(id)) return false;
      const isTimed = patch.scheduled_at !== undefined;
      if (!rights.canPublish() && (isTimed || patch.status === 'scheduled')) return false;
      if (isTimed && isOutdated(id)) return false;
      const showWhereItIs = () => {
        if (isTimed || patch.status !== undefined) tab.setState({ scrollTargetId: id });
      };
      showWhereItIs();
      if (isTimed) {
        tab.setState(({ collapsedSections }) => {
          const collapsed = new Set(collapsedSections);
          collapsed.delete(patch.scheduled_at ? 'timer' : 'pending');
          return { collapsedSections: collapsed };
        });
      }
      // A change that fails takes it back to its old place.
      update({ id, patch }, { onError: showWhereItIs });
      return true;
    },

    onLongPress(id: string) {
      if (rights.canActOnItem(id)) tab.setState({ selectedIds: new Set([id]) });
    },

    onToggleSelect(id: string) {
      if (!rights.canActOnItem(id)) return;
      tab.setState(({ selectedIds }) => ({ selectedIds: toggled(selectedIds, id) }));
    },

    onDeleteSelected: () =>
      removeMany(rights.selectable(tab.getState().selectedIds), deleteSelectedDialog),

    onDeleteAll: (items: GarageItem[]) =>
      removeMany(rights.selectable(items.map(({ id }) => id)), deleteAllDialog),
  };
}
