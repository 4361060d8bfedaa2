import type { PersistedForm } from '@/drafts/createPersistedForm';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { CoverDesign } from './coverDesign';

/**
 * `bases`: the designs that the service can have unless somebody else has changed it. Several after a write whose
 * outcome is unknown; none after the cover was restored, as it isn't known what the service then keeps.
 */
type Extra = { bases: CoverDesign[] };

export type CoverForm = PersistedForm<CoverDesign, Extra>;

/** A community's design, whose unsaved changes are a draft of that community. */
export const useCoverForm = (groupId: string, loaded: CoverDesign): CoverForm | undefined =>
  usePersistedForm<CoverDesign, Extra>('cover', groupId, () => loaded, {
    extra: ({ bases = [loaded] }) => ({ bases }),
    // Texts and stickers are arranged together, so neither follows later changes of the service's design.
    savesAllFields: true,
  });
