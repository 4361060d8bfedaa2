import { useEffect, useState } from 'react';
import {
  createPersistedForm,
  type FormDraft,
  type FormOptions,
  type PersistedForm,
} from './createPersistedForm';
import type { DraftKind } from './draftKinds';
import {
  accountDraftStore,
  type DraftStore,
  deleteDraft,
  readDrafts,
  SECOND,
  toRecordId,
} from './draftStore';
import { tellRestored } from './tellRestored';

const CHECK_TIMEOUT_MS = 3000;

type OpenedForm = {
  isOpen: boolean;
  /** The one before it, unless something was changed in this one. */
  earlier?: OpenedForm;
};

/** The form that was opened last for each draft, by storage key and id. */
const latestForms = new Map<string, OpenedForm>();

/**
 * A form whose unsaved fields survive a restart of the app: they are autosaved as a draft and restored when the
 * same record is opened again. Undefined until the draft has been read. `start` returns the fields as saved. Two
 * screens with the same new record get a draft each.
 */
export function usePersistedForm<Fields extends object, Extra extends object = object>(
  kind: DraftKind,
  id: string,
  start: () => Fields,
  options?: FormOptions<Fields, Extra>,
): PersistedForm<Fields, Extra> | undefined {
  const [opened] = useState(() => ({ kind, id, start: start(), options }));
  const [form, setForm] = useState<PersistedForm<Fields, Extra>>();

  useEffect(() => {
    const { kind, id, start, options } = opened;
    const draftStore = accountDraftStore(kind);
    let ownForm: PersistedForm<Fields, Extra> | undefined;
    let formKey = '';
    const own: OpenedForm = { isOpen: true };
    // A save that ends after this screen was closed must not touch what was typed since the record was opened again.
    const isCurrent = () => draftStore.isCurrent() && mayWrite(own, latestForms.get(formKey));
    void restoreDraft(draftStore, id, options).then((stored) => {
      if (!own.isOpen) return;
      const ownId = stored?.id ?? findFreeId(draftStore, id);
      formKey = toFormKey(draftStore, ownId);
      own.earlier = latestForms.get(formKey);
      latestForms.set(formKey, own);
      ownForm = createPersistedForm({ ...draftStore, isCurrent }, ownId, start, stored, options);
      setForm(ownForm);
      if (stored && ownForm.hasUnsent() && !options?.restoresQuietly) tellRestored();
    });
    return () => {
      own.isOpen = false;
      if (ownForm?.isTouched()) own.earlier = undefined;
      ownForm?.close();
    };
  }, [opened]);

  return form;
}

const mayWrite = (form: OpenedForm, latest: OpenedForm | undefined): boolean =>
  latest === form || (latest?.isOpen === false && mayWrite(form, latest.earlier));

const toFormKey = ({ key }: DraftStore, id: string) => `${key} ${id}`;

export const isFormOpen = (draftStore: DraftStore, id: string) =>
  latestForms.get(toFormKey(draftStore, id))?.isOpen === true;

const findFreeId = (draftStore: DraftStore, id: string): string =>
  isFormOpen(draftStore, id) ? findFreeId(draftStore, id + SECOND) : id;

async function restoreDraft<Fields, Extra>(
  draftStore: DraftStore,
  id: string,
  { wasSaved }: FormOptions<Fields, Extra> = {},
): Promise<FormDraft<Fields, Extra> | undefined> {
  const drafts = (await readDrafts(draftStore)) as FormDraft<Fields, Extra>[];
  const stored = drafts.find(
    (draft) => toRecordId(draft.id) === id && !isFormOpen(draftStore, draft.id),
  );
  if (!stored || !wasSaved) return stored;
  const timeout = new Promise<undefined>((resolve) => setTimeout(resolve, CHECK_TIMEOUT_MS));
  if (!(await Promise.race([wasSaved(stored).catch(() => undefined), timeout]))) return stored;
  await deleteDraft(draftStore, stored.id);
  return undefined;
}
