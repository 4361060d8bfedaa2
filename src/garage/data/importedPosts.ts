import { create } from 'zustand';
import { subscribeAccountSession } from '@/core/session/accountSession';
import type { GarageItem } from '@/records/posts/garage';

/** The addresses of the posts found at VK that were taken to the user's own garage and still stand there. */
const useTaken = create<Record<string, boolean | undefined>>(() => ({}));
subscribeAccountSession(() => useTaken.setState({}, true));

export const useIsImported = (address: string) => useTaken((all) => all[address] === true);

export const markImported = (address: string) => useTaken.setState({ [address]: true });

/** What the user's own garage holds; `isWhole`: whatever is missing there can be taken again. */
export function syncImported(items: readonly GarageItem[], isWhole: boolean) {
  const waiting = items.filter(({ source_url, status }) => source_url && status !== 'sent');
  const there = Object.fromEntries(waiting.map(({ source_url }) => [source_url, true]));
  useTaken.setState((known) => (isWhole ? there : { ...known, ...there }), true);
}

/** They were deleted, so they can be taken again. */
export function clearImported(items: readonly GarageItem[] = [], deleted: readonly string[]) {
  const gone = items.filter(({ id, source_url }) => source_url && deleted.includes(id));
  useTaken.setState(Object.fromEntries(gone.map(({ source_url }) => [source_url, undefined])));
}
