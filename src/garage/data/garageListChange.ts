import { replaceEqualDeep } from '@tanstack/react-query';
import type { GarageItem } from '@/records/garage';
import type { GarageListData } from './garageList';

const mapPages = (
  list: GarageListData,
  change: (items: GarageItem[], index: number) => GarageItem[],
): GarageListData => ({
  ...list,
  pages: list.pages.map((page, index) => ({ ...page, items: change(page.items, index) })),
});

export const itemsOf = (list: GarageListData | undefined): GarageItem[] =>
  list?.pages.flatMap(({ items }) => items) ?? [];

/** Every item as `change` returns it; those without a result go. */
export function changeItems(
  list: GarageListData,
  change: (item: GarageItem) => GarageItem | undefined,
): GarageListData {
  return mapPages(list, (items) => items.flatMap((item) => change(item) ?? []));
}

/**
 * Undoes one write in a list that others have changed since. An item goes back only while it is
 * still what the write made of it; a removed one comes back unless a reload found it gone.
 */
export function undoChange(
  list: GarageListData,
  {
    prev,
    written,
    isReloaded,
  }: { prev: GarageListData; written: GarageListData; isReloaded: boolean },
): GarageListData {
  const before = new Map(itemsOf(prev).map((item) => [item.id, item]));
  const made = new Map(itemsOf(written).map((item) => [item.id, item]));
  const restored = changeItems(list, (item) => {
    const [was, own] = [before.get(item.id), made.get(item.id)];
    return was && was !== own && isEqual(item, own) ? was : item;
  });
  if (isReloaded) return restored;
  const present = new Set(itemsOf(list).map(idOf));
  return mapPages(restored, (items, index) =>
    putBack(items, prev.pages[index]?.items ?? [], {
      keyOf: idOf,
      isMissing: ({ id }) => !made.has(id) && !present.has(id),
    }),
  );
}

// The cache shares what is equal, so an item that comes back may be another object.
const isEqual = (item: GarageItem, other: GarageItem | undefined) =>
  replaceEqualDeep(other, item) === other;

const idOf = ({ id }: GarageItem) => id;

type Missing<T> = { keyOf: (each: T) => unknown; isMissing: (each: T) => boolean };

/** `list` with those of `before` that are missing, each behind its former neighbour. */
export function putBack<T>(list: T[], before: T[], { keyOf, isMissing }: Missing<T>): T[] {
  const result = [...list];
  let place = 0;
  for (const each of before) {
    if (isMissing(each)) result.splice(place, 0, each);
    const found = result.findIndex((other) => keyOf(other) === keyOf(each));
    if (found >= 0) place = found + 1;
  }
  return result;
}
