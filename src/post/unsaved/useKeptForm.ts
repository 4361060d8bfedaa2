import { useEffect, useState } from 'react';
import { createKeptForm, type FormOptions, type KeptForm, type KeptWork } from './createKeptForm';
import { ownWorkPlace } from './ownWorkPlace';
import { tellRestored } from './tellRestored';
import type { UnsavedKind } from './unsavedKinds';
import { dropWork, readWork, type WorkPlace } from './unsavedWork';

const LONGEST_LOOK_MS = 3000;

/** The works that a screen shows, by place and id. */
const shown = new Set<string>();

/**
 * The form of an editor that opens, with what the device has kept of it; none until that is read. `kind`
 * and `id` say what is edited, `start` what its fields are as they are saved now. Who begins a new record
 * on two screens writes two.
 */
export function useKeptForm<Fields extends object, More extends object = object>(
  kind: UnsavedKind,
  id: string,
  start: () => Fields,
  options?: FormOptions<Fields, More>,
): KeptForm<Fields, More> | undefined {
  const [opened] = useState(() => ({ kind, id, start: start(), options }));
  const [form, setForm] = useState<KeptForm<Fields, More>>();

  useEffect(() => {
    const { kind, id, start, options } = opened;
    const place = ownWorkPlace(kind);
    let made: KeptForm<Fields, More> | undefined;
    let name = '';
    let isOpen = true;
    // The end of a save whose screen was left must not clear away what is written there since.
    const isOurs = () => place.isCurrent() && (isOpen || !shown.has(name));
    void readKept(place, id, options).then((kept) => {
      if (!isOpen) return;
      const ownId = kept?.id ?? freeId(place, id);
      name = nameOf(place, ownId);
      shown.add(name);
      made = createKeptForm({ ...place, isCurrent: isOurs }, ownId, start, kept, options);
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

const nameOf = ({ key }: WorkPlace, id: string) => `${key} ${id}`;

const SECOND = '+';

const freeId = (place: WorkPlace, id: string): string =>
  shown.has(nameOf(place, id)) ? freeId(place, id + SECOND) : id;

async function readKept<Fields, More>(
  place: WorkPlace,
  id: string,
  { isSaved }: FormOptions<Fields, More> = {},
): Promise<KeptWork<Fields, More> | undefined> {
  const works = (await readWork(place)) as KeptWork<Fields, More>[];
  const kept = works.find(
    (work) => work.id.split(SECOND)[0] === id && !shown.has(nameOf(place, work.id)),
  );
  if (!kept || !isSaved) return kept;
  const patience = new Promise<undefined>((resolve) => setTimeout(resolve, LONGEST_LOOK_MS));
  if (!(await Promise.race([isSaved(kept).catch(() => undefined), patience]))) return kept;
  await dropWork(place, kept.id);
  return undefined;
}
