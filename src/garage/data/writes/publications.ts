import { createStore, useStore } from 'zustand';

/** "looking": nobody knows whether the post has gone out, and the app is finding out. */
export type Publication = 'sending' | 'looking';

export const LOOKING_TEXT = 'Связь прервалась, узнаём, вышел ли пост…';

/** The posts that are on their way out; until that ends nothing else may be done with them. */
const publications = createStore<Readonly<Record<string, Publication>>>(() => ({}));

export const isBeingPublished = (id: string) => publications.getState()[id] !== undefined;

export function setPublication(id: string, state: Publication | undefined): void {
  const { [id]: _, ...others } = publications.getState();
  publications.setState(state ? { ...others, [id]: state } : others, true);
}

export const usePublication = (id: string): Publication | undefined =>
  useStore(publications, (all) => all[id]);
