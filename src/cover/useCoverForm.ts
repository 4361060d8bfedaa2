import type { PersistedForm } from '@/drafts/createPersistedForm';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { CoverDesign } from './coverDesign';

/** `base`: the service's design that the user's changes are based on, if it is known. */
type Extra = { base?: CoverDesign };

export type CoverForm = PersistedForm<CoverDesign, Extra>;

/** A community's design, whose unsaved changes are a draft of that community. */
export const useCoverForm = (groupId: string, loaded: CoverDesign): CoverForm | undefined =>
  usePersistedForm<CoverDesign, Extra>('cover', groupId, () => loaded, {
    extra: ({ base = loaded }) => ({ base }),
    // Texts and stickers are arranged together, so neither follows later changes of the service's design.
    savesAllFields: true,
  });
