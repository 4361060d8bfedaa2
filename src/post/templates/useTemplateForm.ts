import { useEffect, useState } from 'react';
import { getSessionCache } from '@/core/cache/sessionCache';
import type { Template } from '@/records/notes';
import { ownWorkPlace } from '../unsaved/ownWorkPlace';
import { dropWork, readWork, type WorkPlace } from '../unsaved/unsavedWork';
import {
  createTemplateForm,
  NEW,
  type TemplateForm,
  type TemplateWork,
} from './createTemplateForm';
import { findMade, templatesKey } from './templates';

/** The form of a template, with what the device kept of it; none until that is read. */
export function useTemplateForm(template: Template | undefined): TemplateForm | undefined {
  const [opened] = useState(template);
  const [form, setForm] = useState<TemplateForm>();

  useEffect(() => {
    const place = ownWorkPlace('templates');
    let made: TemplateForm | undefined;
    let isOpen = true;
    void readKept(place, opened?.id ?? NEW).then((kept) => {
      if (!isOpen) return;
      made = createTemplateForm(opened, place, kept);
      setForm(made);
    });
    return () => {
      isOpen = false;
      made?.close();
    };
  }, [opened]);

  return form;
}

async function readKept(place: WorkPlace, id: string): Promise<TemplateWork | undefined> {
  const works = (await readWork(place)) as TemplateWork[];
  const kept = works.find((work) => work.id === id);
  if (!kept?.attempts?.sent.length) return kept;
  // The app ended before it heard that the template was made, perhaps.
  const { title, text, attachments } = kept.fields;
  const asSent = { title: title.trim(), text: text.trim(), attachments };
  const patience = new Promise<undefined>((resolve) => setTimeout(resolve, 3000));
  const look = findMade({ ...kept.attempts, sent: [asSent] }).catch(() => undefined);
  if (!(await Promise.race([look, patience]))) return kept;
  await dropWork(place, id);
  void getSessionCache().queryClient.invalidateQueries({ queryKey: templatesKey });
  return undefined;
}
