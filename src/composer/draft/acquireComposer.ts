import type { DraftStore } from '@/drafts/draftStore';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { type Composer, createComposer } from './createComposer';

const busyComposers = new Map<string, { draftStore: DraftStore; composer: Composer }>();

/**
 * The composer for a screen that opens. One that was closed while its story was being published is reused: a
 * second one wouldn't know of that story, and would write to the same draft.
 */
export function acquireComposer(draftStore: DraftStore, initialDraft?: CreativityDraft): Composer {
  const busy = busyComposers.get(draftStore.key);
  if (busy?.draftStore.isCurrent()) {
    const { id } = busy.composer.store.getState();
    if (!initialDraft || initialDraft.id === id) return busy.composer;
  }
  return createComposer(draftStore, initialDraft);
}

/** Call it when the screen closes. */
export function releaseComposer(draftStore: DraftStore, composer: Composer): void {
  composer.close();
  const story = composer.getRunningStory();
  if (!story) return;
  const busy = { draftStore, composer };
  busyComposers.set(draftStore.key, busy);
  void story.then(() => {
    if (busyComposers.get(draftStore.key) === busy) busyComposers.delete(draftStore.key);
  });
}
