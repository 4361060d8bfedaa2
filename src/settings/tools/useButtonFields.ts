import { useEffect, useRef, useState } from 'react';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { unsavedKey } from '@/core/session/unsavedKeys';
import { createWorkKeeper } from '@/post/unsaved/createWorkKeeper';
import { readWork, type UnsavedWork } from '@/post/unsaved/unsavedWork';
import type { AICustomButton } from '@/records/settings/settings';

type Fields = Pick<AICustomButton, 'label' | 'prompt'>;
type KeptFields = UnsavedWork & Fields;

/** What is being typed of an own button; the device keeps it until it is saved or given up. */
export function useButtonFields(button: AICustomButton | undefined) {
  const [{ label, prompt }] = useState<Fields>(button ?? { label: '', prompt: '' });
  const [fields, setFields] = useState<Fields>({ label, prompt });
  const typed = useRef(fields);
  const isTouched = () => typed.current.label !== label || typed.current.prompt !== prompt;

  const [{ place, id, keeper }] = useState(() => {
    const owner = captureAccountSession();
    const place = { key: unsavedKey('button'), isCurrent: () => isAccountSessionCurrent(owner) };
    const id = `${label}\n${prompt}`;
    const read = () => (isTouched() ? { id, media: { uploads: [] }, ...typed.current } : undefined);
    return { place, id, keeper: createWorkKeeper(place, read) };
  });

  function change(next: Partial<Fields>) {
    typed.current = { ...typed.current, ...next };
    setFields(typed.current);
    keeper.touch();
  }

  useEffect(() => {
    void readWork(place).then((works) => {
      const kept = (works as KeptFields[]).find((work) => work.id === id);
      if (!kept || typed.current.label !== label || typed.current.prompt !== prompt) return;
      keeper.restored(kept);
      typed.current = { label: kept.label, prompt: kept.prompt };
      setFields(typed.current);
    });
    return () => void keeper.write();
  }, [place, id, keeper, label, prompt]);

  return {
    ...fields,
    change,
    isChanged: fields.label !== label || fields.prompt !== prompt,
    /** Saved, or given up. */
    end() {
      typed.current = { label, prompt };
    },
  };
}
