import { useEffect, useState } from 'react';
import { accountDraftStore } from './accountDraftStore';
import {
  createPersistedForm,
  type FormOptions,
  type PersistedForm,
  type PersistedWork,
} from './createPersistedForm';
import { tellRestored } from './tellRestored';
import type { UnsavedKind } from './unsavedKinds';
import { type DraftStore, dropWork, readWork } from './unsavedWork';

const LONGEST_LOOK_MS = 3000;

/** The works that a screen shows, by place and id. */
const shown = new Set<string>();

/**
 * The form of an editor that opens, with what the device has kept of it; none until that is read. `kind`
 * and `id` say what is edited, `start` what its fields are as they are saved now. Who begins a new record
 * on two screens writes two.
 */
export function usePersistedForm<Fields extends object, More extends object = object>(
  kind: UnsavedKind,
  id: string,
  start: () => Fields,
  options?: FormOptions<Fields, More>,
): PersistedForm<Fields, More> | undefined {
  const [opened] = useState(() => ({ kind, id, start: start(), options }));
  const [form, setForm] = useState<PersistedForm<Fields, More>>();

  useEffect(() => {
    const { kind, id, start, options } = opened;
    const place = accountDraftStore(kind);
    let made: PersistedForm<Fields, More> | undefined;
    let name = '';
    let isOpen = true;
    // The end of a save whose screen was left must not clear away what is written there since.
    const isOurs = () => place.isCurrent() && (isOpen || !shown.has(name));
    void readKept(place, id, options).then((kept) => {
      if (!isOpen) return;
      const ownId = kept?.id ?? freeId(place, id);
      name = nameOf(place, ownId);
      shown.add(name);
      made = createPersistedForm({ ...place, isCurrent: isOurs }, ownId, start, kept, options);
      setForm(made);
      if (kept && made.isChanged()) tellRestored();
    });
    return () => {
      isOpen = false;
      shown.delete(name);
      made?.close();
    };
  }, [opened]);

  return form;
}

const nameOf = ({ key }: DraftStore, id: string) => `${key} ${id}`;

const SECOND = '+';

const freeId = (place: DraftStore, id: string): string =>
  shown.has(nameOf(place, id)) ? freeId(place, id + SECOND) : id;

async function readKept<Fields, More>(
  place: DraftStore,
  id: string,
  { isSaved }: FormOptions<Fields, More> = {},
): Promise<PersistedWork<Fields, More> | undefined> {
  const works = (await readWork(place)) as PersistedWork<Fields, More>[];
  const kept = works.find(
    (work) => work.id.split(SECOND)[0] === id && !shown.has(nameOf(place, work.id)),
  );
  if (!kept || !isSaved) return kept;
  const patience = new Promise<undefined>((resolve) => setTimeout(resolve, LONGEST_LOOK_MS));
  if (!(await Promise.race([isSaved(kept).catch(() => undefined), patience]))) return kept;
  await dropWork(place, kept.id);
  return undefined;
}
