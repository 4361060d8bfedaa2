import { type DraftStore, readDrafts, type StoredDraft } from '@/drafts/draftStore';
import { isWaiting, type LinkSlot } from './LinkSlot';

type KeptLinks = StoredDraft & { slots: LinkSlot[] };

/** The links still to be sent, as the device keeps them; what runs now will have ended by the next start. */
export function keptLinks(slots: readonly LinkSlot[]): KeptLinks | undefined {
  const waiting = slots
    .filter(isWaiting)
    .map(({ id, text, scheduledAt, includeSource, isInComposer, request, earlier }) => {
      return { id, text, scheduledAt, includeSource, isInComposer, request, earlier };
    });
  return waiting.length > 0 ? { id: 'links', media: { uploads: [] }, slots: waiting } : undefined;
}

export async function loadKeptLinks(place: DraftStore): Promise<KeptLinks | undefined> {
  const [work] = (await readDrafts(place)) as Partial<KeptLinks>[];
  // What is stored can be damaged.
  const slots = Array.isArray(work?.slots) ? work.slots : [];
  return keptLinks(slots.filter((slot) => typeof slot?.text === 'string' && slot.id));
}
