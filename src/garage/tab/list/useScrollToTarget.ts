import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useEffect } from 'react';
import type { GarageItem } from '@/records/posts/garage';
import { useGarageTab, useGarageTabStore } from '../garageTabState';
import type { GarageListModel } from './buildGarageList';
import type { GarageListRow } from './GarageListRow';

type List = FlashListRef<GarageListRow>;

const FIRST_STEP_MS = 200;
const STEP_MS = 300;
const MOST_STEPS = 6;

/** Scrolls to the item that was just changed, once the list has its row. Expands its series if needed. */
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
    // Rows are measured only near the screen, so the offset is read again until it no longer changes.
    let offset: number | undefined;
    let steps = 0;
    const step = () => {
      const next = getRowOffset(list.current, index);
      if (next === undefined || next === offset || steps === MOST_STEPS) {
        tab.setState({ scrollTargetId: null });
        return;
      }
      offset = next;
      steps += 1;
      scrollOrJump(list.current, next);
      timer = setTimeout(step, STEP_MS);
    };
    let timer = setTimeout(step, FIRST_STEP_MS);
    return () => clearTimeout(timer);
  }, [targetId, model, items, list, tab]);
}

/** Replaces FlashList's `scrollToIndex`, which throws if rows disappear meanwhile, as after a rollback. */
function getRowOffset(list: List | null, index: number): number | undefined {
  const row = list?.getLayout(index);
  if (!list || !row) return undefined;
  const above = (list.getWindowSize().height - row.height) * 0.3;
  return Math.max(0, Math.round(row.y - above));
}

/** Animated over a long distance, the list would only show blanks. */
function scrollOrJump(list: List | null, offset: number) {
  if (!list) return;
  const distance = Math.abs(offset - list.getAbsoluteLastScrollOffset());
  const animated = distance < 3 * list.getWindowSize().height;
  list.scrollToOffset({ offset, animated });
}
