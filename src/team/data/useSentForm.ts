import { useEffect } from 'react';
import { createEvent } from '@/core/events/createEvent';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { PersistedForm } from '@/drafts/createPersistedForm';

const sent = createEvent<[fields: object]>();

/**
 * Empties a form once its fields were sent; what was typed since stays. A request can outlive the page, so the same
 * form is emptied too when it was opened again meanwhile: another press would send it twice.
 */
export function useSentForm<Fields extends object>(form: PersistedForm<Fields> | undefined) {
  useEffect(() => form && sent.listen((fields) => empty(form, fields)), [form]);
  return async (fields: Fields) => {
    if (form) empty(form, fields);
    sent.fire(fields);
    await form?.flush();
  };
}

function empty<Fields extends object>(
  { store, start, change }: PersistedForm<Fields>,
  sentFields: object,
) {
  if (isDeepEqual(store.getState(), sentFields)) change(start);
}
