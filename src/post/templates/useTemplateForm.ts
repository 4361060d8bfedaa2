import { useEffect, useState } from 'react';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { unsavedKey } from '@/core/session/unsavedKeys';
import type { Template } from '@/records/notes';
import { readWork } from '../unsaved/unsavedWork';
import { createTemplateForm, type TemplateForm } from './createTemplateForm';

/** The form of a template, with what the device kept of it; none until that is read. */
export function useTemplateForm(template: Template | undefined): TemplateForm | undefined {
  const [opened] = useState(template);
  const [form, setForm] = useState<TemplateForm>();

  useEffect(() => {
    const owner = captureAccountSession();
    const place = { key: unsavedKey('templates'), isCurrent: () => isAccountSessionCurrent(owner) };
    let made: TemplateForm | undefined;
    let isOpen = true;
    void readWork(place).then((works) => {
      if (!isOpen) return;
      made = createTemplateForm(opened, place, works);
      setForm(made);
    });
    return () => {
      isOpen = false;
      made?.close();
    };
  }, [opened]);

  return form;
}
