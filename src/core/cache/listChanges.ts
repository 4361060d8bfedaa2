import type { Page } from '@/records/base';

type Item = { id: string };
type Paged<T> = { pages: Page<T>[] };

// Changes of a cached list for `optimisticWrite`. They fit each form that it can have: an array, one page,
// or all the pages loaded so far.

export function changeItem<T extends Item>(id: string, change: Partial<T> | ((item: T) => T)) {
  const changed = typeof change === 'function' ? change : (item: T) => ({ ...item, ...change });
  return inList<T>((items) => items.map((item) => (item.id === id ? changed(item) : item)));
}

export const removeItem = (id: string) => removeItems([id]);

export function removeItems(ids: Iterable<string>) {
  const gone = new Set(ids);
  return inList<Item>((items) => items.filter(({ id }) => !gone.has(id)));
}

/** Adds an item at the top, unless a refetch has brought it already. */
export const addItem =
  <T extends Item>(item: T) =>
  <Data>(data: Data): Data => {
    let isThere = false;
    inList<T>((items) => {
      isThere ||= items.some(({ id }) => id === item.id);
      return items;
    })(data);
    return isThere
      ? data
      : inList<T>((items, page) => (page === 0 ? [item, ...items] : items))(data);
  };

/** Adds an item at the top, in place of an earlier version of it. */
export const putItem =
  <T extends Item>(item: T) =>
  <Data>(data: Data): Data =>
    addItem(item)(removeItem(item.id)(data));

/** Calls `change` with the items of each page. */
function inList<T>(change: (items: T[], page: number) => T[]) {
  return <Data>(data: Data): Data => {
    if (Array.isArray(data)) return change(data, 0) as Data;
    if (!isPaged<T>(data)) return inPages<T>([data as Page<T>], change)[0] as Data;
    return { ...data, pages: inPages(data.pages, change) };
  };
}

const isPaged = <T>(data: unknown): data is Paged<T> => Array.isArray((data as Paged<T>).pages);

/** Changes `total` too, because the offset of the next page is computed from it. */
function inPages<T>(pages: Page<T>[], change: (items: T[], page: number) => T[]): Page<T>[] {
  const changed = pages.map(({ items }, page) => change(items, page));
  const more = changed.flat().length - pages.flatMap(({ items }) => items).length;
  return pages.map((page, index) => ({
    ...page,
    items: changed[index] ?? [],
    total: page.total + more,
  }));
}
