import { useEffect } from 'react';
import type { PersistedForm } from '@/drafts/createPersistedForm';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { CoverDesign } from './coverDesign';

/**
 * `bases`: the designs that the service can have unless somebody else has changed it. Several after a write whose
 * outcome is unknown; none after the cover was restored, as it isn't known what the service then keeps.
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
  useEffect(() => void form?.markSaved(saved), [form, saved]);
  return form;
}
