import { useEffect, useRef, useState } from 'react';
import { isSame } from '@/core/isSame';
import { createWorkKeeper } from './createWorkKeeper';
import { ownWorkPlace } from './ownWorkPlace';
import { readWork, type UnsavedWork } from './unsavedWork';

type KeptFields<Fields> = UnsavedWork & { fields: Partial<Fields> };

type Options<Fields> = {
  /** Whatever wasn't changed follows what is stored, also after the app has ended. */
  onlyChanged?: boolean;
  onRestored?: (fields: Fields) => void;
};

function changesOf<Fields extends object>(fields: Fields, start: Fields): Partial<Fields> {
  const keys = Object.keys(fields) as (keyof Fields)[];
  const changed = keys.filter((key) => !isSame(fields[key], start[key]));
  return Object.fromEntries(changed.map((key) => [key, fields[key]])) as Partial<Fields>;
}

/**
 * The fields of an open editor. The device keeps what was changed until it is saved or given up, and lays
 * it over them when the same thing is opened again.
 */
export function useKeptFields<Fields extends object>(
  kind: string,
  id: string,
  initial: () => Fields,
  { onlyChanged = false, onRestored }: Options<Fields> = {},
) {
  const [start] = useState(initial);
  const [fields, setFields] = useState(start);
  const latest = useRef(start);
  const restored = useRef(onRestored);
  const [{ place, keeper }] = useState(() => {
    const place = ownWorkPlace(kind);
    const read = (): KeptFields<Fields> | undefined =>
      isSame(latest.current, start)
        ? undefined
        : {
            id,
            media: { uploads: [] },
            fields: onlyChanged ? changesOf(latest.current, start) : latest.current,
          };
    return { place, keeper: createWorkKeeper(place, read) };
  });

  function change(next: Partial<Fields>) {
    latest.current = { ...latest.current, ...next };
    setFields(latest.current);
    keeper.touch();
  }

  useEffect(() => {
    void readWork(place).then((works) => {
      const kept = (works as KeptFields<Fields>[]).find((work) => work.id === id);
      if (!kept || !isSame(latest.current, start)) return;
      keeper.restored(kept);
      latest.current = { ...start, ...kept.fields };
      setFields(latest.current);
      restored.current?.(latest.current);
    });
    return () => void keeper.write();
  }, [place, keeper, id, start]);

  return {
    start,
    fields,
    change,
    isChanged: () => !isSame(latest.current, start),
    /** Saved, or given up. */
    end() {
      latest.current = start;
      return keeper.write();
    },
  };
}
