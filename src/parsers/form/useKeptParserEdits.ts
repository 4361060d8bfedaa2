import { useEffect } from 'react';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { beforeForcedSignOut } from '@/core/session/signInEvents';
import { unsavedKey } from '@/core/session/unsavedKeys';
import { createWorkKeeper } from '@/post/unsaved/createWorkKeeper';
import { readWork, type UnsavedWork } from '@/post/unsaved/unsavedWork';
import { type Edits, isChanged } from '@/ui/form/createRecordForm';
import type { RecordForm } from '@/ui/form/useRecordForm';
import { toast } from '@/ui/toast';
import type { ParserEdits } from './parserEdits';

type Work = UnsavedWork & { edits: Edits<ParserEdits> };

/** The device keeps the unsaved edits of a parser, and lays them over it when it is opened again. */
export function useKeptParserEdits({ store, restore }: RecordForm<ParserEdits>, id: string) {
  useEffect(() => {
    const owner = captureAccountSession();
    const place = { key: unsavedKey('parser'), isCurrent: () => isAccountSessionCurrent(owner) };
    const keeper = createWorkKeeper(place, (): Work | undefined => {
      const { value, bases } = store.getState();
      return isChanged({ value, bases })
        ? { id, media: { uploads: [] }, edits: { value, bases } }
        : undefined;
    });
    const stopLast = beforeForcedSignOut(keeper.write);
    let stop: (() => void) | undefined;
    let isOpen = true;
    void readWork(place).then((works) => {
      if (!isOpen) return;
      const kept = (works as Work[]).find((work) => work.id === id);
      if (kept) keeper.restored(kept);
      if (kept?.edits) restore(kept.edits);
      // A switch turned long ago would go out unseen with the next save.
      if (kept && isChanged(store.getState())) toast.info('Несохранённые правки восстановлены');
      // What had been saved all the same must not come back another time.
      if (kept) keeper.touch();
      stop = store.subscribe(keeper.touch);
    });
    return () => {
      isOpen = false;
      stopLast();
      if (stop) void keeper.write();
      stop?.();
    };
  }, [store, restore, id]);
}
