import { isCancel } from 'axios';
import { useEffect, useEffectEvent } from 'react';
import { api } from '@/core/api/api';
import { validatePageReply } from '@/core/api/validateReply';
import { logFailure } from '@/core/errors/localLog';
import { getChangedFields } from '@/core/getChangedFields';
import { toast } from '@/core/toast';
import { runSerially } from '@/platform/store/runSerially';
import { anyRecord } from '@/records/recordReader';
import type { Edits } from '@/ui/form/createRecordForm';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import type { FormDraft } from './createPersistedForm';
import type { DraftKind } from './draftKinds';
import { accountDraftStore, putDraft, readDrafts, SECOND, toRecordId } from './draftStore';
import { isUnfinished } from './media/unfinishedMedia';
import { isFormOpen } from './usePersistedForm';

type Fields = Record<string, unknown>;
/** The edits of a `usePersistedForm`, or those of a `useRecordForm`. */
type EditsOfRecord = FormDraft<Fields, { edits: Edits<Fields> }>;

type Records = {
  kind: DraftKind;
  /** The id that the form of a new record gives its draft. */
  newId?: string;
  /** The ids of all records, as the service tells them now; undefined when it names only some. */
  loadIds: () => Promise<readonly string[] | undefined>;
  /** What a new record can take over of the changed fields. */
  toNew?: (changed: Fields) => Fields;
  /** Tells where the edits are now, beside the records that are left. */
  notice: (ids: readonly string[]) => string;
};

/**
 * For the list of records that have a form. Unsaved edits of one that another device has deleted could never be opened
 * again: they become the draft of a new record.
 */
export function useDeletedEdits(records: Records): void {
  const isInFront = useIsInFront();
  const recover = useEffectEvent(() => {
    recoverDeletedEdits(records).catch((error) => {
      if (!isCancel(error)) logFailure('Edits of deleted records not recovered:', error);
    });
  });
  useEffect(() => {
    if (isInFront) recover();
  }, [isInFront]);
}

export function recoverDeletedEdits({
  kind,
  newId = 'new',
  loadIds,
  toNew = (changed) => changed,
  notice,
}: Records): Promise<void> {
  const store = accountDraftStore(kind);
  return runSerially(`${store.key} rescue`, async () => {
    const drafts = (await readDrafts(store)) as EditsOfRecord[];
    const edited = drafts.filter(({ id }) => toRecordId(id) !== newId);
    const ids = edited.length > 0 ? await loadIds() : undefined;
    if (!ids) return;
    // An older list may still show the record, and the user may have opened it there.
    const isLost = (id: string) => !ids.includes(toRecordId(id)) && !isFormOpen(store, id);
    const taken = drafts.map(({ id }) => id);
    for (const { id, media, fields, edits } of edited.filter(({ id }) => isLost(id))) {
      const changed = edits ? getChangedFields(edits.value, edits.bases[0]) : fields;
      const own = toNew(changed ?? {});
      if (!Object.values(own).some(hasContent) && !isUnfinished(media)) {
        await putDraft(store, id, undefined);
        continue;
      }
      let nextId = newId;
      while (taken.includes(nextId) || isFormOpen(store, nextId)) nextId += SECOND;
      taken.push(nextId);
      const draft: FormDraft<Fields, object> = { id: nextId, media, fields: own };
      await putDraft(store, id, draft);
      toast.info(notice(ids), undefined, 6000);
    }
  });
}

const hasContent = (value: unknown) =>
  typeof value === 'string' ? value.trim() !== '' : Array.isArray(value) && value.length > 0;

/** The ids of all records of a list that the service sends in one piece. */
export async function loadIdsOf(path: string): Promise<string[] | undefined> {
  const { items, total } = validatePageReply((await api.get(path)).data, anyRecord);
  return total > items.length ? undefined : items.map(({ id }) => id);
}
