import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useEffect } from 'react';
import type { GarageItem } from '@/records/garage';
import { useGarageTab, useGarageTabStore } from '../garageTabState';
import type { GarageListModel } from './buildGarageList';
import type { GarageListRow } from './GarageListRow';

const SETTLE_MS = 200;

/** Goes to the item that was just changed as soon as the list has a row for it, opening its series if need be. */
export function useScrollToTarget(
  list: RefObject<FlashListRef<GarageListRow> | null>,
  model: GarageListModel,
  items: GarageItem[],
) {
  const tab = useGarageTabStore();
  const targetId = useGarageTab((state) => state.scrollTargetId);
  useEffect(() => {
    if (!targetId) return;
    const index = model.itemIndexMap.get(targetId);
    if (index === undefined) {
      const root = items.find(({ id }) => id === targetId)?.parent_id;
      const { expandedSeries } = tab.getState();
      if (root && !expandedSeries.has(root)) {
        tab.setState({ expandedSeries: new Set(expandedSeries).add(root) });
      }
      return;
    }
    const timer = setTimeout(() => {
      tab.setState({ scrollTargetId: null });
      void list.current?.scrollToIndex({ index, viewPosition: 0.3, animated: true });
    }, SETTLE_MS);
    return () => clearTimeout(timer);
  }, [targetId, model, items, list, tab]);
}
