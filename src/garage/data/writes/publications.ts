import { createStore, useStore } from 'zustand';

/** "checking": the reply was lost, and the app finds out whether the post is published. */
export type Publication = 'sending' | 'checking';

export const CHECKING_OUTCOME_TEXT = 'Связь прервалась, узнаём, вышел ли пост…';

/** What is being published, by the id of the post or request. Until that ends, it can't be sent, edited or deleted. */
const publications = createStore<Readonly<Record<string, Publication>>>(() => ({}));

export const isBeingPublished = (id: string) => publications.getState()[id] !== undefined;

export function setPublication(id: string, state: Publication | undefined): void {
  const { [id]: _, ...others } = publications.getState();
  publications.setState(state ? { ...others, [id]: state } : others, true);
}

/** Whether the outcome of one of these is being checked. */
export const useIsAnyChecking = (ids: readonly string[]): boolean =>
  useStore(publications, (all) => ids.some((id) => all[id] === 'checking'));

export const usePublication = (id: string): Publication | undefined =>
  useStore(publications, (all) => all[id]);
