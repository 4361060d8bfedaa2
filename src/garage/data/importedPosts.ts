import { create } from 'zustand';
import { toCommunityKey } from '@/core/community/communityIds';
import { subscribeAccountSession } from '@/core/session/accountSession';
import type { GarageItem } from '@/records/posts/garage';

/** By VK address and community. A post that names no community belongs to the active one. */
export const getImportKey = (address: string, groupId?: string | null) =>
  `${address} ${toCommunityKey(groupId ?? '')}`;

/** The posts that were imported to the user's own garage and wait there: a published one can be imported again. */
const useImported = create<Record<string, boolean | undefined>>(() => ({}));
subscribeAccountSession(() => useImported.setState({}, true));

export const isWaiting = ({ status }: Partial<GarageItem>) =>
  status !== 'sent' && status !== 'deleted_from_vk';

/** Whether the post waits there for this community. */
export const useIsImported = (address: string, groupId: string | null) =>
  useImported((all) =>
    [getImportKey(address, groupId), getImportKey(address)].some((key) => all[key] === true),
  );

export const markImported = (address: string, groupId: string | null) =>
  useImported.setState({ [getImportKey(address, groupId)]: true });

const getItemKey = ({ source_url, target_group }: GarageItem) =>
  getImportKey(source_url ?? '', target_group);

/** Updates the marks from the loaded garage. `isWhole`: all of it, so what is missing can be imported again. */
export function syncImported(items: readonly GarageItem[], isWhole: boolean) {
  const there: Record<string, boolean> = {};
  for (const item of items) {
    if (item.source_url) there[getItemKey(item)] ||= isWaiting(item);
  }
  useImported.setState((known) => (isWhole ? there : { ...known, ...there }), true);
}

/** After posts were deleted: they can be imported again. */
export function clearImported(items: readonly GarageItem[] = [], deleted: readonly string[]) {
  const gone = items.filter(({ id, source_url }) => source_url && deleted.includes(id));
  useImported.setState(Object.fromEntries(gone.map((item) => [getItemKey(item), undefined])));
}
