import { create } from 'zustand';
import { subscribeAccountSession } from '@/core/session/accountSession';
import type { GarageItem } from '@/records/posts/garage';

/** VK addresses of the posts that were imported to the user's own garage and are still there. */
const useImported = create<Record<string, boolean | undefined>>(() => ({}));
subscribeAccountSession(() => useImported.setState({}, true));

export const useIsImported = (address: string) => useImported((all) => all[address] === true);

export const markImported = (address: string) => useImported.setState({ [address]: true });

/** Updates the marks from the loaded garage. `isWhole`: all of it, so what is missing can be imported again. */
export function syncImported(items: readonly GarageItem[], isWhole: boolean) {
  const waiting = items.filter(({ source_url, status }) => source_url && status !== 'sent');
  const there = Object.fromEntries(waiting.map(({ source_url }) => [source_url, true]));
  useImported.setState((known) => (isWhole ? there : { ...known, ...there }), true);
}

/** After posts were deleted: they can be imported again. */
export function clearImported(items: readonly GarageItem[] = [], deleted: readonly string[]) {
  const gone = items.filter(({ id, source_url }) => source_url && deleted.includes(id));
  useImported.setState(Object.fromEntries(gone.map(({ source_url }) => [source_url, undefined])));
}
