import type { DraftStore } from '@/drafts/draftStore';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { type Composer, createComposer } from './createComposer';

const leaving = new Map<string, { place: DraftStore; composer: Composer }>();

/**
 * The composer for a screen that opens. One left while its story was on its way is taken up again: a
 * second one would neither know of the story nor keep its hands off the same draft.
 */
export function acquireComposer(place: DraftStore, handed?: CreativityDraft): Composer {
  const left = leaving.get(place.key);
  if (left?.place.isCurrent()) {
    const { id } = left.composer.store.getState();
    if (!handed || handed.id === id) return left.composer;
  }
  return createComposer(place, handed);
}

/** For a screen that closes. */
export function releaseComposer(place: DraftStore, composer: Composer): void {
  composer.close();
  const story = composer.storyUnderWay();
  if (!story) return;
  const left = { place, composer };
  leaving.set(place.key, left);
  void story.then(() => {
    if (leaving.get(place.key) === left) leaving.delete(place.key);
  });
}
