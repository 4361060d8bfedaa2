import { createStore } from 'zustand/vanilla';
import { createAutosave } from '@/drafts/createAutosave';
import { type DraftStore, readDrafts, type StoredDraft } from '@/drafts/draftStore';
import { type Community, isFilled, isWaiting, type LinkSlot, makeSlot } from './LinkSlot';
import { detectLinkType, extractLinkList, getLinkKey } from './linkType';

/** How long the card of a sent link takes to fold up. */
export const FOLD_MS = 300;

export type LinkListState = {
  /** Never empty: once the last slot holds a link to a post, another one is added. */
  slots: LinkSlot[];
  /** The number of links that are being sent together. */
  sendingAll: number;
  /** The slot whose post is being loaded for the composer. */
  openingId: string | null;
};

export type Slots = ReturnType<typeof createSlots>;

/**
 * The slots of the link list. They are persisted on the device until their posts are published. `getCommunity` returns
 * the one for which links are entered now; null until it is known.
 */
export function createSlots(draftStore: DraftStore, getCommunity: () => Community | null) {
  let includeSource = false;
  const store = createStore<LinkListState>(() => ({
    slots: [makeSlot(includeSource)],
    sendingAll: 0,
    openingId: null,
  }));
  const autosave = createAutosave(draftStore, () => toStoredLinks(store.getState().slots));
  store.subscribe(autosave.saveSoon);

  const find = (id: string) => store.getState().slots.find((slot) => slot.id === id);

  function update(next: (slots: LinkSlot[]) => LinkSlot[]) {
    const slots = next(store.getState().slots).map(withCommunity);
    const last = slots.at(-1);
    const isFull = !last || detectLinkType(last.text) !== 'unknown';
    store.setState({ slots: isFull ? [...slots, makeSlot(includeSource)] : slots });
  }

  /** A link belongs to the community for which it was entered; an emptied field starts anew. */
  function withCommunity(slot: LinkSlot): LinkSlot {
    if (isFilled(slot) === (slot.community !== undefined)) return slot;
    return { ...slot, community: (isFilled(slot) && getCommunity()) || undefined };
  }

  const change = (id: string, changes: Partial<LinkSlot>) =>
    update((slots) => slots.map((slot) => (slot.id === id ? { ...slot, ...changes } : slot)));

  return {
    store,
    find,
    update,
    change,

    /** Sets the text of a slot. If several links are pasted at once, each gets a slot of its own. */
    write(id: string, text: string) {
      const before = find(id)?.text ?? '';
      // Typed letter by letter, the text is never split: a second link would be cut off at its first digit.
      const isPasted = countInserted(before, text) > 1;
      const [first, ...more] = isPasted ? extractLinkList(text) : [];
      change(id, { text: first ?? text, problem: undefined, isInComposer: undefined });
      const existing = store
        .getState()
        .slots.filter(isWaiting)
        .map((slot) => getLinkKey(slot.text));
      const added = more
        .filter((link) => !existing.includes(getLinkKey(link)))
        .map((link) => makeSlot(includeSource, link));
      if (added.length === 0) return;
      update((slots) => slots.flatMap((slot) => (slot.id === id ? [slot, ...added] : slot)));
    },

    /**
     * Folds up the card of a sent link, then removes it. A timer removes it, because the end of an animation
     * may never be reported.
     */
    fold(id: string) {
      change(id, { state: 'sent' });
      void autosave.flush();
      setTimeout(() => update((slots) => slots.filter((slot) => slot.id !== id)), FOLD_MS);
    },

    remove: (id: string) =>
      update((slots) => (slots.length > 1 ? slots.filter((slot) => slot.id !== id) : slots)),

    /** The account's default for new links; those already entered keep their own choice. */
    setIncludeSource(next: boolean) {
      if (next === includeSource) return;
      includeSource = next;
      update((slots) =>
        slots.map((slot) => (isFilled(slot) ? slot : { ...slot, includeSource: next })),
      );
    },

    /** Writes the slots to the device now. */
    flush: autosave.flush,

    /** Adds the slots that the last run of the app has stored, and returns them. */
    async restore(): Promise<readonly LinkSlot[]> {
      const work = await loadStoredLinks(draftStore);
      if (!work) return [];
      autosave.markRestored(work);
      update((slots) => [...work.slots, ...slots]);
      return work.slots;
    },
  };
}

/** How many letters an edit has put in, also in place of others. */
function countInserted(before: string, text: string): number {
  const shorter = Math.min(before.length, text.length);
  let start = 0;
  while (start < shorter && before[start] === text[start]) start++;
  let end = 0;
  while (end < shorter - start && before.at(-1 - end) === text.at(-1 - end)) end++;
  return text.length - start - end;
}

type StoredLinks = StoredDraft & { slots: LinkSlot[] };

/** The links still to be sent, as they are stored on the device. States such as "sending" end with the app. */
function toStoredLinks(slots: readonly LinkSlot[]): StoredLinks | undefined {
  const waiting = slots
    .filter(isWaiting)
    .map(({ id, text, scheduledAt, includeSource, community, isInComposer, request, earlier }) => {
      return { id, text, scheduledAt, includeSource, community, isInComposer, request, earlier };
    });
  return waiting.length > 0 ? { id: 'links', media: { uploads: [] }, slots: waiting } : undefined;
}

async function loadStoredLinks(draftStore: DraftStore): Promise<StoredLinks | undefined> {
  const [work] = (await readDrafts(draftStore)) as Partial<StoredLinks>[];
  // Stored data may be damaged.
  const slots = Array.isArray(work?.slots) ? work.slots : [];
  return toStoredLinks(slots.filter((slot) => typeof slot?.text === 'string' && slot.id));
}
