/*
 * Turns taps on post cards into writes: sending now, deleting, patching, and selecting posts for a
 * batch delete. A handler first asks `rights` whether the action is allowed. Where a question is
 * put to the user, the answer is acted on only after a second check, because the post can change
 * while the dialog is open. Sending and rescheduling also pass through `isOutdated`, which can
 * refuse the action and start a reload. The selection lives in the tab store, so the handlers read
 * and change it there and keep no copy.
 */
import { MAYBE_PUBLISHED_TEXT } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import { hasUnsavedEdits } from '@/editor/session/acquireEditSession';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { scopeKey } from '@/garage/data/scope/garageScope';
import { scopeDraftStore } from '@/garage/data/scopeDraftStore';
import { ITEM_CHANGED_TEXT, tellItemChanged } from '@/garage/data/writes/tellWriteError';
import { useBatchDeleteGarage } from '@/garage/data/writes/useBatchDeleteGarage';
import {
  type TrashedCallback,
  useDeleteGarageItem,
} from '@/garage/data/writes/useDeleteGarageItem';
import { useSendGarageNow } from '@/garage/data/writes/useGaragePublication';
import { useUpdateGarage } from '@/garage/data/writes/useUpdateGarage';
import { ENDS_BEFORE_START_TEXT } from '@/post/ads/placementEnd';
import { withCommunity } from '@/post/group/withCommunity';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import { joinSentences } from '@/ui/format/joinSentences';
import { NO_SELECTION, toggled, useGarageTabStore, withSectionExpanded } from '../garageTabState';
import { useGarageQuestion } from './useGarageQuestion';
import type { useGarageRights } from './useGarageRights';

/** Sends, deletes, reschedules and selects posts. Rights are checked again after each question. */
export function useItemActions(
  rights: ReturnType<typeof useGarageRights>,
  onTrashed: TrashedCallback,
  reload: () => void,
) {
  const tab = useGarageTabStore();
  const scope = useGarageScope();
  const api = useGarageApi();
  const askFirst = useGarageQuestion();
  const { mutate: send } = useSendGarageNow();
  const { mutate: update } = useUpdateGarage();
  const { mutate: remove } = useDeleteGarageItem(onTrashed);
  const { mutate: removeAll } = useBatchDeleteGarage(onTrashed);

  /** If the service may have published the post by now, refetch first: sending it would publish it twice. */
  function isOutdated(id: string): boolean {
    if (!rights.mayBePublished(id)) return false;
    // Not awaited: the caller learns at once that it must stop, while the message and the reload
    // run on by themselves.
    void tellItemChanged(api, id);
    reload();
    return true;
  }

  // More than a check: it also shows the problem as a toast, so call it only where the user should
  // see the reason.
  function isRefused(id: string): boolean {
    const problem = rights.findProblem(id);
    if (problem) toast.error(problem);
    return problem !== null;
  }

  // The order counts, as `&&` stops at the first failure. The two steps that report to the user
  // run only after both permission checks have passed, and an outdated post never gets the second
  // message as well.
  const maySend = (id: string) =>
    rights.canPublish(id) && rights.canActOnItem(id) && !isOutdated(id) && !isRefused(id);

  // Asks one question for the whole list, then deletes what is still allowed. If a, b and c were
  // asked about and b is no longer selectable on confirmation, only a and c go to the mutation,
  // although the dialog counted 3.
  function removeMany(
    ids: string[],
    dialogFor: (count: number, isTrashOn: boolean) => { title: string; message: string },
  ) {
    if (ids.length === 0) return;
    // Read once, so that the wording of the dialog and the `hard` flag agree even if the setting
    // changes while the question is open.
    const isTrashOn = rights.isTrashOn();
    const posts = ids.map(rights.toAction);
    const dialog = dialogFor(ids.length, isTrashOn);
    void askFirst({ ...dialog, yes: 'Удалить', isDestructive: true }, () => {
      const deletable = new Set(rights.selectable(ids));
      removeAll({ posts: posts.filter(({ id }) => deletable.has(id)), hard: !isTrashOn });
      tab.setState(NO_SELECTION);
    });
  }

  return {
    // `isRetry` changes only the title and the button of the dialog; the checks and the write are
    // the same.
    async onSendNow(id: string, isRetry: boolean) {
      // Awaited before `maySend`, so that the first check sees the state after this wait and not
      // before it.
      const isEdited = await hasUnsavedEdits(scopeKey(scope), scopeDraftStore(api), id);
      if (!maySend(id)) return;
      const action = rights.toAction(id);
      // Kept for the callback, which compares it with the name shown at that moment.
      const groupName = rights.getShownGroupName(id);
      const consequence = isEdited
        ? 'Пост будет отправлен немедленно, без ваших несохранённых правок.'
        : 'Пост будет отправлен немедленно.';
      const warning = rights.hasUnknownOutcome(id) && MAYBE_PUBLISHED_TEXT;
      const message = await rights.warnOfNoValue(
        joinSentences(warning, consequence, rights.describePersonalOptions(id)),
        id,
      );
      void askFirst(
        {
          title: isRetry ? 'Повторить сейчас?' : 'Отправить сейчас?',
          message: withCommunity(message, groupName),
          yes: isRetry ? 'Повторить' : 'Отправить',
        },
        () => {
          // The first check is stale by now: the post may have been published or changed while the
          // dialog was open.
          if (!maySend(id)) return;
          // The question named this community. If another one is shown now, the user's consent
          // does not cover it, so nothing is sent.
          if (rights.getShownGroupName(id) === groupName) send(action);
          else toast.info(ITEM_CHANGED_TEXT);
        },
      );
    },

    onDelete(id: string) {
      if (!rights.canActOnItem(id)) return;
      // With the trash on, the post is moved there without a question; only a permanent deletion
      // has to be confirmed.
      if (rights.isTrashOn()) {
        remove({ id, hard: false });
        return;
      }
      const action = rights.toAction(id);
      void askFirst(
        {
          title: 'Удалить навсегда?',
          message: 'Корзина отключена. Действие необратимо.',
          yes: 'Удалить',
          isDestructive: true,
        },
        () => {
          if (rights.canActOnItem(id)) remove({ ...action, hard: true });
        },
      );
    },

    // Returns true once the patch has been handed to the mutation, not once it is saved. False
    // means that nothing was written.
    onUpdate(id: string, patch: GarageUpdate) {
      if (!rights.canActOnItem(id)) return false;
      // `undefined` leaves the time alone, while an empty value such as null takes the timer away.
      // So `{ scheduled_at: null }` counts as timed and needs the right to publish, but it skips
      // the checks for a refused post and for the end time, and opens the 'pending' section.
      const isTimed = patch.scheduled_at !== undefined;
      if (!rights.canPublish(id) && (isTimed || patch.status === 'scheduled')) return false;
      if (isTimed && isOutdated(id)) return false;
      if (patch.scheduled_at && isRefused(id)) return false;
      if (patch.scheduled_at && rights.wouldEndAtOnce(id, patch.scheduled_at)) {
        toast.error(ENDS_BEFORE_START_TEXT);
        return false;
      }
      // A new time or status can move the post to another section, so the tab is told to scroll to
      // it. Other patches leave the scroll target as it is.
      if (isTimed || patch.status !== undefined) tab.setState({ scrollTargetId: id });
      if (isTimed) {
        tab.setState((now) => withSectionExpanded(now, patch.scheduled_at ? 'timer' : 'pending'));
      }
      update({ id, patch });
      return true;
    },

    onLongPress(id: string) {
      // Starts a new selection with this post alone, replacing any earlier one.
      if (rights.selectable([id]).length > 0) tab.setState({ selectedIds: new Set([id]) });
    },

    onToggleSelect(id: string) {
      if (rights.selectable([id]).length === 0) return;
      tab.setState(({ selectedIds }) => ({ selectedIds: toggled(selectedIds, id) }));
    },

    // The selection is read at the moment of the tap, not at render. Filtering it first makes the
    // number in the dialog match the posts that may be deleted.
    onDeleteSelected: () =>
      removeMany(rights.selectable(tab.getState().selectedIds), deleteSelectedDialog),

    onDeleteAll: (items: GarageItem[]) =>
      removeMany(rights.selectable(items.map(({ id }) => id)), deleteAllDialog),
  };
}

const describeDeletion = (trashEnabled: boolean) =>
  trashEnabled ? 'Записи уйдут в корзину.' : 'Корзина отключена. Действие необратимо.';

/**
 * With 3 posts and the trash off, the title reads «Удалить выбранные (3) навсегда?»; with the
 * trash on, the last word is left out.
 */
const deleteSelectedDialog = (count: number, trashEnabled: boolean) => ({
  title: `Удалить выбранные (${count})${trashEnabled ? '' : ' навсегда'}?`,
  message: describeDeletion(trashEnabled),
});

const deleteAllDialog = (count: number, trashEnabled: boolean) => ({
  title: `Удалить все (${count})${trashEnabled ? '' : ' из секции навсегда'}?`,
  message: describeDeletion(trashEnabled),
});
