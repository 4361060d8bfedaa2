import { useEffect } from 'react';
import type { PersistedForm } from '@/drafts/createPersistedForm';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import { type CoverDesign, hasContent } from './coverDesign';

/**
 * `bases`: the designs that the service can have unless somebody else has changed it. Several after a write whose
 * outcome is unknown, and after the cover was restored, as the service may keep the design from before.
 */
type Extra = { bases: CoverDesign[] };

export type CoverForm = PersistedForm<CoverDesign, Extra>;

/**
 * A community's design, whose unsaved changes are a draft of that community. `saved` changes with each write, also
 * with one that was begun before the editor was reopened.
 */
export function useCoverForm(groupId: string, saved: CoverDesign): CoverForm | undefined {
  const form = usePersistedForm<CoverDesign, Extra>('cover', groupId, () => saved, {
    extra: ({ bases = [saved] }) => ({ bases }),
    // Texts and stickers are arranged together, so neither follows later changes of the service's design.
    savesAllFields: true,
  });
  useEffect(() => {
    if (!form || saved === form.start) return;
    if (!form.hasUnsent()) form.change(saved);
    markWritten(form, saved);
  }, [form, saved]);
  return form;
}

/** After a write that has left this design at the service. */
export function markWritten(form: CoverForm, design: CoverDesign) {
  form.extra.bases = hasContent(design)
    ? [design]
    : [design, ...form.extra.bases.filter(hasContent)];
  void form.markSaved(design);
}
