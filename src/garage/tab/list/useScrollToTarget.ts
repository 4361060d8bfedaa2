import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useEffect } from 'react';
import type { GarageItem } from '@/records/garage';
import { useGarageTab, useGarageTabStore } from '../garageTabState';
import type { GarageListModel } from './buildGarageList';
import type { GarageListRow } from './GarageListRow';

type List = FlashListRef<GarageListRow>;

const SETTLE_MS = 200;
const SCROLL_MS = 400;

/** Goes to the item that was just changed as soon as the list has a row for it, opening its series if need be. */
export function useScrollToTarget(
  list: RefObject<List | null>,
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
    // The rows on the way get their true heights only while they pass, so the second step ends it.
    const start = setTimeout(() => scrollToRow(list.current, index), SETTLE_MS);
    const end = setTimeout(() => {
      scrollToRow(list.current, index);
      tab.setState({ scrollTargetId: null });
    }, SETTLE_MS + SCROLL_MS);
    return () => {
      clearTimeout(start);
      clearTimeout(end);
    };
  }, [targetId, model, items, list, tab]);
}

/** The list's own `scrollToIndex` throws when rows go while it is under way, as a refused change takes them back. */
function scrollToRow(list: List | null, index: number) {
  const row = list?.getLayout(index);
  if (!list || !row) return;
  const above = (list.getWindowSize().height - row.height) * 0.3;
  list.scrollToOffset({ offset: Math.max(0, row.y - above), animated: true });
}
