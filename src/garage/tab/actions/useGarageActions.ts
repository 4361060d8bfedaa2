/*
 * Gathers the handlers for cards, selection and overlays into one stable object. Those for items,
 * VK posts and new posts come from their own hooks; the ones written here mostly open overlays
 * through the garage tab's store. The rights are built from the loaded items and the environment,
 * and serve both the item handlers and the effect that narrows the selection.
 */
import { useEffect, useEffectEvent } from 'react';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { useGarageTrashNotice } from '@/garage/data/writes/useGarageTrashNotice';
import type { GarageItem } from '@/records/posts/garage';
import { useOpenVkEntity } from '@/text/links/useOpenVkEntity';
import { useGarageTabStore } from '../garageTabState';
import { useLeaveEditors } from '../overlays/useLeaveEditors';
import { useNewRecord } from '../overlays/useNewRecord';
import type { GarageContent } from '../useGarageContent';
import { mirrorToVkPost } from '../vkPosts/mirrorToVkPost';
import type { GarageActions } from './GarageActions';
import { useGarageRights } from './useGarageRights';
import { useItemActions } from './useItemActions';
import { useVkPostActions } from './useVkPostActions';

/**
 * One shared array, because a new one in each render without data would change `items` and run the
 * effect below every time.
 */
const NO_ITEMS: GarageItem[] = [];

/** The handlers of everything that can be pressed in the garage. */
export function useGarageActions(
  { list, env, postponed }: GarageContent,
  selection: GarageScopeSelection,
): GarageActions {
  const tab = useGarageTabStore();
  const scope = useGarageScope();
  const items = list.data ?? NO_ITEMS;
  const { openRef } = useOpenVkEntity();
  const { openTrashFromNotice } = useLeaveEditors();
  // The load time lets the rights tell whether a scheduled post may have gone out since the list
  // was read.
  const rights = useGarageRights(items, env, list.dataUpdatedAt);
  const itemActions = useItemActions(
    rights,
    useGarageTrashNotice(openTrashFromNotice),
    () => void list.refetch(),
  );
  const vkPostActions = useVkPostActions();
  const newRecord = useNewRecord(selection);

  // Deselects posts that somebody else has deleted, or that the user may no longer change.
  const narrowSelection = useEffectEvent(() => {
    const { selectedIds } = tab.getState();
    const kept = rights.selectable(selectedIds);
    // Kept ids come from the selected ones, so a smaller number means that some fell out. With
    // none lost, the store keeps its Set.
    if (kept.length < selectedIds.size) tab.setState({ selectedIds: new Set(kept) });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the rights depend on these.
  useEffect(() => narrowSelection(), [scope, items, env]);

  return useStableCallbacks<GarageActions>({
    ...itemActions,
    ...vkPostActions,
    ...newRecord,
    onPress: (editingItem) => tab.setState({ previewItem: null, editingItem }),
    onPreview: (postPreview) => tab.setState({ postPreview }),
    onOpenVkPost(item) {
      // Without a matching post in the queue nothing opens, and the preview stays.
      const post = mirrorToVkPost(item, postponed, env.groups);
      if (post) tab.setState({ previewItem: null, editingVkPost: post });
    },
    onOpenImage: (addresses, index) => tab.setState({ images: { addresses, index } }),
    onOpenRef: openRef,
    onOpenTrash: () => tab.setState({ trash: true }),
  });
}
