import { useEffect, useEffectEvent } from 'react';
import { findCommunity } from '@/core/community/communityIds';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { useGarageTrashNotice } from '@/garage/data/writes/useGarageTrashNotice';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import type { GroupEntry } from '@/records/settings/settings';
import { useOpenVkEntity } from '@/text/links/useOpenVkEntity';
import { useGarageTabStore } from '../garageTabState';
import { useLeaveEditors } from '../overlays/useLeaveEditors';
import { useNewRecord } from '../overlays/useNewRecord';
import type { GarageContent } from '../useGarageContent';
import type { GarageActions } from './GarageActions';
import { useGarageRights } from './useGarageRights';
import { useItemActions } from './useItemActions';
import { useVkPostActions } from './useVkPostActions';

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
      const post = mirrorToVkPost(item, postponed, env.groups);
      if (post) tab.setState({ previewItem: null, editingVkPost: post });
    },
    onOpenImage: (addresses, index) => tab.setState({ images: { addresses, index } }),
    onOpenRef: openRef,
    onOpenTrash: () => tab.setState({ trash: true }),
  });
}

/** The VK post that a garage record mirrors. Built from the record if VK's queue isn't loaded. */
function mirrorToVkPost(
  item: GarageItem,
  postponed: readonly QueuedVkPost[],
  groups: readonly GroupEntry[],
): QueuedVkPost | null {
  const [, owner, id] = /^(-?\d+)_(\d+)$/.exec(item.vk_post_id ?? '') ?? [];
  if (!owner || !id) return null;
  const [owner_id, vk_id] = [Number(owner), Number(id)];
  const known = postponed.find((post) => post.owner_id === owner_id && post.vk_id === vk_id);
  if (known) return known;
  const group_id = item.target_group ?? String(Math.abs(owner_id));
  return {
    vk_id,
    owner_id,
    text: item.post_text ?? '',
    attachments: item.post_attachments,
    date: item.scheduled_at,
    source: 'postponed',
    group_id,
    group_name: findCommunity(groups, group_id)?.display_name ?? group_id,
    from_id: 0,
    from_name: '',
    from_photo: '',
  };
}
