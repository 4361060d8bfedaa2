/*
 * Reads the trash of the garage in scope and carries out restoring, purging one record and
 * emptying the trash. The writes change the cached list through `optimisticWrite`, and
 * `useTrashList` lays those changes over what the service last returned. Restore and single purge
 * share `useRemoveFromTrash`, which settles doubtful outcomes by looking where the record is now;
 * emptying has its own check. Limits of a shared garage are enforced inside the mutations, before
 * a request or an optimistic change is made.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { DoneOtherwiseError, isUnknownOrGone, verifyWrite } from '@/core/api/writeOutcome';
import { LIST_FRESH_MS } from '@/core/cache/listFreshness';
import { optimisticWrite, useOptimisticData } from '@/core/cache/optimisticWrite';
import { useActiveGroup } from '@/core/community/activeGroup';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { isInGarage } from '@/garage/data/findInGarage';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { trashKey } from '@/garage/data/scope/garageScope';
import type { GarageMutationContext } from '@/garage/data/writes/garageMutation';
import { useGarageMutation } from '@/garage/data/writes/useGarageMutation';
import { fireShowOwnGarage } from '@/navigation/navigationEvents';
import { loadParsers } from '@/parsers/data/parserRecords';
import type { TrashItem } from '@/records/posts/trash';
import { quoteText } from '@/text/quoteText';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';

/** `isRestoring`: optimistic mark; the record has no other actions meanwhile. */
export type ShownTrashItem = TrashItem & { isRestoring?: boolean };

/** The trash with optimistic updates. */
export function useTrashList() {
  const garage = useGarageApi();
  const queryKey = trashKey(useGarageScope());
  // `subscribed` ties the observer to the screen being in front, so a covered screen is not
  // rendered again for changes in the cache.
  const query = useQuery<ShownTrashItem[]>({
    queryKey,
    queryFn: () => garage.trash(),
    staleTime: LIST_FRESH_MS,
    subscribed: useIsInFront(),
  });
  // Only `data` is replaced; loading and error states remain those of the real query.
  return { ...query, data: useOptimisticData(queryKey, query.data) };
}

/**
 * Type and id together identify a record, the same pair that the screens use as list key.
 */
const isSameRecord = (a: TrashItem, b: TrashItem) =>
  a.entity_type === b.entity_type && a.id === b.id;

const nameEntry = ({ name }: TrashItem) => quoteText(name) || 'новость без текста';

/**
 * A change returns a new array and leaves the cached one untouched.
 */
type Change = (entries: ShownTrashItem[]) => ShownTrashItem[];

const removeEntry =
  (entry: TrashItem): Change =>
  (entries) =>
    entries.filter((each) => !isSameRecord(each, entry));

/**
 * Keeps the record visible until the restore is settled, unlike `removeEntry`, which takes it away
 * at once.
 */
const markRestoring =
  (entry: TrashItem): Change =>
  (entries) =>
    entries.map((each) => (isSameRecord(each, entry) ? { ...each, isRestoring: true } : each));

/**
 * For writes that take a record out of the trash. After a lost reply, or when it has left it already, the record is
 * looked for: a colleague may have done the same, or the opposite.
 */
function useRemoveFromTrash(optimisticChange: (entry: TrashItem) => Change, isRestored = false) {
  const client = useQueryClient();
  return (
    { api, scope }: GarageMutationContext,
    entry: TrashItem,
    write: () => Promise<unknown>,
  ): Promise<unknown> => {
    // Has three outcomes: `undefined` if the record is still in the trash, so the write can't be
    // confirmed; `true` if it went where the user wanted; an error if someone did the opposite.
    const checkRemoved = async () => {
      if ((await api.trash()).some((each) => isSameRecord(each, entry))) return undefined;
      const isPost = entry.entity_type === 'garage';
      // Absence from the trash doesn't tell a restore from a purge, so the record is looked for at
      // its origin: a post in the garage, a parser among the parsers.
      const isBack = isPost
        ? await isInGarage(api, entry.id)
        : (await loadParsers()).some(({ id }) => id === entry.id);
      // A restore that finds the record back compares true with true and counts as done, as does a
      // purge that finds it nowhere (false and false). A restore that finds it nowhere throws «уже
      // удалили навсегда».
      if (isBack === isRestored) return true;
      const what = isPost ? 'Пост' : 'Парсер';
      throw new DoneOtherwiseError(`${what} уже ${isRestored ? 'удалили навсегда' : 'вернули'}`);
    };
    // The first change holds while the write runs, the last one belongs to its success. A restored
    // record is therefore marked at first and removed afterwards.
    return optimisticWrite<ShownTrashItem[], unknown>(
      client,
      trashKey(scope),
      optimisticChange(entry),
      () => verifyWrite(write(), checkRemoved, { isUncertain: isUnknownOrGone }),
      () => removeEntry(entry),
    );
  };
}

/** `isInGarage`: the trash was opened there and leads back to its list. */
export function useRestoreTrash({ isInGarage = false } = {}) {
  const client = useQueryClient();
  const { nameIfElsewhere } = useActiveGroup();
  const removeFromTrash = useRemoveFromTrash(markRestoring, true);
  return useGarageMutation<unknown, TrashItem>({
    mutationFn: async (entry, context) => {
      const { entity_type, id } = entry;
      const { scope, key } = context;
      const isPost = entity_type === 'garage';
      // Only posts can be restored in a shared garage; the refusal comes before the record is
      // marked.
      if (!isPost && scope.kind === 'shared') {
        throw new Error('В этой корзине доступны только записи группы');
      }
      try {
        await removeFromTrash(context, entry, () =>
          isPost ? context.api.restore(id) : api.post(`/trash/restore/${entity_type}/${id}`),
        );
      } finally {
        // Runs after a failure too, because a restore with a lost reply may have happened. The
        // refetch is not awaited, so it doesn't delay the mutation's end.
        void client.invalidateQueries({ queryKey: isPost ? key : ['parsers'] });
      }
    },
    onSuccess: async (_reply, { entity_type, id, details }, context) => {
      if (entity_type !== 'garage') return;
      const isOwn = context.scope.kind === 'personal';
      // The event would wait there until the user comes back from another tab, and end a search that he has begun since.
      if (isOwn && !isInGarage) fireShowOwnGarage();
      // The trash entry doesn't tell how the post came back, so it is fetched anew. If that fails,
      // the notices are skipped and the restore still counts as a success.
      const post = await context.api.getFresh(id).catch(() => undefined);
      // `details` holds the status from before the restore. A post that was scheduled and now has
      // no time has lost its timer; this notice takes precedence over the one about the community.
      if (details === 'scheduled' && post && !post.scheduled_at) toast.info(TIME_PASSED_TEXT);
      else if (isOwn && post?.target_group) {
        // The text comes back unchanged if there is no other community to name, and then no toast
        // is shown. Otherwise it reads like «Пост вернулся в Гараж: Тёплая кухня».
        const told = nameIfElsewhere(RESTORED_TEXT, post.target_group);
        if (told !== RESTORED_TEXT) toast.info(told);
      }
    },
    onError: (error, entry) => tellError(error, `Не восстановлено: ${nameEntry(entry)}`),
  });
}

/** Told with the community if the garage shows another one. */
const RESTORED_TEXT = 'Пост вернулся в Гараж';
const TIME_PASSED_TEXT = 'Время поста прошло, пока он был в корзине: он вернулся без таймера';

export function usePurgeTrashItem() {
  // With `isRestored` left at false, a record found back in its place means that somebody restored
  // it, and the purge fails with «уже вернули».
  const removeFromTrash = useRemoveFromTrash(removeEntry);
  return useGarageMutation<unknown, TrashItem>({
    mutationFn: async (entry, context) => {
      const { entity_type, id } = entry;
      if (context.scope.kind === 'shared') throw new Error('Удаление навсегда недоступно');
      return removeFromTrash(context, entry, () =>
        entity_type === 'garage'
          ? context.api.purge(id)
          : api.delete(`/trash/${entity_type}/${id}`),
      );
    },
    onError: (error, entry) => tellError(error, `Не удалено: ${nameEntry(entry)}`),
  });
}

const MORE_TEXT = 'В корзине прибавилось записей. Посмотрите их и очистите ещё раз';

export function usePurgeAllTrash() {
  const client = useQueryClient();
  return useGarageMutation<void>({
    mutationFn: async (_input, { scope, api: garage }) => {
      if (scope.kind === 'shared') throw new Error('Очистка корзины недоступна');
      const key = trashKey(scope);
      // `|| undefined` turns a trash that still has entries into "not confirmed", the same
      // convention as in `checkRemoved`.
      const isEmpty = async () => (await garage.trash()).length === 0 || undefined;
      // Taken before the optimistic change empties the list. With nothing cached, the fallback
      // makes any entry on the service count as unseen.
      const shownEntries = client.getQueryData<TrashItem[]>(key) ?? [];
      await optimisticWrite<TrashItem[], unknown>(
        client,
        key,
        () => [],
        async () => {
          // Another device may have deleted more since: the user hasn't agreed to lose that for good.
          const currentEntries = await garage.trash();
          // Shown one, held two: the second has no match and the emptying is refused. Fewer
          // entries than shown are fine, since whatever is left was seen.
          const isKnown = currentEntries.every((entry) =>
            shownEntries.some((each) => isSameRecord(each, entry)),
          );
          // Thrown inside the write and ahead of the delete request, so nothing has been lost on
          // the service at this point.
          if (!isKnown) throw new Error(MORE_TEXT);
          return verifyWrite<unknown>(api.delete('/trash'), isEmpty);
        },
      );
    },
    onError: (error) => tellError(error, 'Корзина не очищена'),
  });
}
