import { useEffect, useState } from 'react';
import { createStore } from 'zustand/vanilla';
import { isSame } from '@/core/isSame';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { unsavedKey } from '@/core/session/unsavedKeys';
import { toast } from '@/core/toast';
import { createWorkKeeper } from '@/post/unsaved/createWorkKeeper';
import { dropWork, readWork, type UnsavedWork, type WorkPlace } from '@/post/unsaved/unsavedWork';
import { type Attempts, findMade } from '../data/createParser';
import { bodyOf, EMPTY_PARSER, type NewParserFields } from './newParser';

const NEW = 'new';

type Work = UnsavedWork & { fields: NewParserFields; attempts: Attempts };

export type NewParserForm = ReturnType<typeof createForm>;

function createForm(place: WorkPlace, kept: Work | undefined) {
  const store = createStore<NewParserFields>(() => ({ ...EMPTY_PARSER, ...kept?.fields }));
  const attempts: Attempts = { sent: [], known: [], ...kept?.attempts, isFromBefore: true };
  let isOver = false;
  const isChanged = () => !isSame(store.getState(), EMPTY_PARSER);
  const keeper = createWorkKeeper(place, (): Work | undefined =>
    !isOver && isChanged()
      ? { id: NEW, media: { uploads: [] }, fields: store.getState(), attempts }
      : undefined,
  );
  if (kept) keeper.restored(kept);
  store.subscribe(keeper.touch);
  return {
    store,
    attempts,
    isChanged,
    secure: keeper.write,
    /** It was made, or given up. */
    end() {
      isOver = true;
    },
  };
}

/** What is being typed for a new parser; the device keeps it until it is made or given up. */
export function useNewParser(): NewParserForm | undefined {
  const [form, setForm] = useState<NewParserForm>();
  useEffect(() => {
    const owner = captureAccountSession();
    const place = { key: unsavedKey('parser'), isCurrent: () => isAccountSessionCurrent(owner) };
    let made: NewParserForm | undefined;
    let isOpen = true;
    void readKept(place).then((kept) => {
      if (!isOpen) return;
      made = createForm(place, kept);
      setForm(made);
      if (kept && made.isChanged()) toast.info('Недописанный парсер восстановлен');
    });
    return () => {
      isOpen = false;
      void made?.secure();
    };
  }, []);
  return form;
}

async function readKept(place: WorkPlace): Promise<Work | undefined> {
  const kept = ((await readWork(place)) as Work[]).find(({ id }) => id === NEW);
  if (!kept?.attempts?.sent.length) return kept;
  // The app ended before it heard that the parser was made, perhaps.
  const patience = new Promise<undefined>((resolve) => setTimeout(resolve, 3000));
  const sent = [bodyOf({ ...EMPTY_PARSER, ...kept.fields })];
  const look = findMade({ ...kept.attempts, sent }).catch(() => undefined);
  if (!(await Promise.race([look, patience]))) return kept;
  await dropWork(place, kept.id);
  return undefined;
}
