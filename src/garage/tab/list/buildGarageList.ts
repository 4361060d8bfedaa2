/*
 * Turns the sorted sections of the garage into one flat array of rows that a virtualized list can
 * show. The sections are walked in the order of GARAGE_SECTIONS: a non-empty one gives a header,
 * then its rows, then a footer if it holds posts that can be deleted together. Positions are taken
 * from the array while it grows, so the header indices and the lazy item index hold only as long
 * as nobody inserts, removes or reorders rows afterwards. A closing row tells that more is to come
 * or that nothing was found.
 */
import type { GarageItem } from '@/records/posts/garage';
import { hasKnownStatus } from '@/records/posts/garageStatus';
import { type QueuedVkPost, vkPostId } from '@/records/posts/vkQueue';
import type { Palette } from '@/ui/colors/palettes';
import type { GarageFilter } from './filterGarage';
import { foldSeries } from './foldSeries';
import type { GarageListRow, SectionHeaderRow } from './GarageListRow';
import {
  GARAGE_SECTIONS,
  type GarageSectionId,
  type GarageSections,
  type GarageTimerEntry,
} from './garageSections';

export type GarageListInput = GarageSections & {
  filteredSuggested: QueuedVkPost[];
  /**
   * Filters nothing here: the sections arrive filtered. It only turns off the folding of series
   * and chooses the text of an empty list.
   */
  searchQuery: string;
  /** Only advertisements are shown. */
  isFilterActive: boolean;
  collapsedSections: ReadonlySet<GarageSectionId>;
  expandedSeries: ReadonlySet<string>;
  colors: Pick<Palette, 'err' | 'warn' | 'ok'>;
  env: GarageFilter['env'];
  hasNextPage: boolean;
  /** Some posts are still loading, from the garage or from VK. */
  isFetchingNextPage: boolean;
  loadedAt: number;
  /** The posts that wait at VK could not be loaded. */
  lacksVkQueue?: boolean;
};

export type GarageListModel = {
  flatData: GarageListRow[];
  /**
   * The index of each item's row; none for an item in a collapsed section or series. Built lazily: with
   * thousands of posts it costs more than all the rest, and it is seldom needed.
   */
  readonly itemIndexMap: ReadonlyMap<string, number>;
  /** How many posts the sections hold, collapsed ones included. */
  shownCount: number;
  /** Indices of the section headers, for the sticky ones. */
  headerIndices: number[];
};

export function buildGarageList(input: GarageListInput): GarageListModel {
  const flatData: GarageListRow[] = [];
  const headerIndices: number[] = [];
  let shownCount = 0;

  function addItem(item: GarageItem, sectionId: GarageSectionId) {
    flatData.push({ type: 'garage-row', key: `gr-${item.id}`, item, sectionId });
  }

  function addTimers(entries: GarageTimerEntry[]) {
    // During a search each found post gets a row of its own, since a folded series would hide the
    // match. A query of spaces alone doesn't count as a search.
    const isSearching = input.searchQuery.trim() !== '';
    for (const entry of isSearching ? entries : foldSeries(entries, input.expandedSeries)) {
      if (entry.kind === 'local') addItem(entry.data, 'timer');
      else if (entry.kind === 'vk') flatData.push(vkRow(entry.data, 'timer'));
      else {
        // The posts of an expanded series need no handling here: foldSeries puts them after it as
        // local entries, which the loop adds next.
        const { rootId, items, expanded } = entry;
        const key = `series-${rootId}`;
        flatData.push({ type: 'series-row', key, rootId, items, expanded, sectionId: 'timer' });
      }
    }
  }

  const bySection = {
    failed: input.failedSorted,
    warned: input.warnedSorted,
    suggested: input.isFilterActive ? [] : input.filteredSuggested,
    pending: input.pendingSorted,
    timer: input.timerMerged,
    sent: input.sentItems,
  };
  for (const sectionId of GARAGE_SECTIONS) {
    // Posts are counted before folding, so a series of three adds 3 although it may take a single
    // row.
    const count = bySection[sectionId].length;
    if (count === 0) continue;
    // With further pages to come the count may still grow. The suggested posts don't depend on
    // hasNextPage, so their count isn't marked.
    const isPartial = input.hasNextPage && sectionId !== 'suggested';
    shownCount += count;
    // Has to run before the push, while the length is still the index the header will get. Two
    // failed posts and then a warned one give headers at 0 and 3.
    headerIndices.push(flatData.length);
    flatData.push({
      type: 'section-header',
      key: `header-${sectionId}`,
      sectionId,
      count,
      isPartial,
      ...getSectionLook(sectionId, input.colors),
    });
    // Comes after the header and the count, so a collapsed section can still be opened and doesn't
    // make the list look empty.
    if (input.collapsedSections.has(sectionId)) continue;

    if (sectionId === 'timer') addTimers(bySection.timer);
    else if (sectionId === 'suggested') {
      for (const post of bySection.suggested) flatData.push(vkRow(post, sectionId));
    } else {
      for (const item of bySection[sectionId]) addItem(item, sectionId);
    }
    // Reads the whole input rather than the rows just added, because the rows of the timer section
    // may be folded or come from VK.
    const items = deletableItems(sectionId, input);
    if (items.length > 0) {
      flatData.push({ type: 'section-footer', key: `footer-${sectionId}`, sectionId, items });
    }
  }

  // At most one closing row is added. With no next page and a fetch under way, "load-more" stands
  // in for the empty state until something arrives; if posts are already shown, neither row
  // appears.
  if (input.hasNextPage || (input.isFetchingNextPage && shownCount === 0)) {
    flatData.push({ type: 'load-more', key: 'load-more', loadedAt: input.loadedAt });
  } else if (shownCount === 0) {
    flatData.push({ type: 'empty-state', key: 'empty', ...describeEmpty(input) });
  }
  let itemIndexMap: Map<string, number> | undefined;
  return {
    flatData,
    shownCount,
    headerIndices,
    // Built at the first read and then reused. Spreading the model into another object would read
    // the getter and so build the index at once.
    get itemIndexMap() {
      itemIndexMap ??= indexItems(flatData);
      return itemIndexMap;
    },
  };
}

function vkRow(post: QueuedVkPost, sectionId: 'suggested' | 'timer'): GarageListRow {
  const id = vkPostId(post);
  // The prefixes differ so that keys stay unique even if one post id occurs in both sections.
  const key = sectionId === 'suggested' ? `vk-sug-${id}` : `vk-${id}`;
  return { type: 'vk-row', key, post, sectionId };
}

type SectionLook = Pick<SectionHeaderRow, 'title' | 'dotColor' | 'accentBadge' | 'highlightBg'>;

/**
 * There is no default case: under strict null checks, a new section id without a look fails to
 * compile.
 */
function getSectionLook(id: GarageSectionId, colors: GarageListInput['colors']): SectionLook {
  switch (id) {
    case 'failed':
      return { title: 'Ошибки', dotColor: colors.err, accentBadge: true };
    case 'warned':
      return { title: 'Вышли с замечанием', dotColor: colors.warn, accentBadge: true };
    case 'suggested':
      return {
        title: 'Предложенные',
        dotColor: '#ef4444',
        accentBadge: true,
        highlightBg: 'rgba(239, 68, 68, 0.06)',
      };
    case 'pending':
      return { title: 'Без таймера', dotColor: '#eab308' };
    case 'timer':
      return { title: 'С таймером', dotColor: '#22c55e' };
    case 'sent':
      return { title: 'Отправленные', dotColor: colors.ok };
  }
}

/** The items for "delete all" under a section. Posts in VK's queues can only be deleted one by one. */
function deletableItems(
  sectionId: GarageSectionId,
  { pendingSorted, scheduledItems, env }: GarageListInput,
): GarageItem[] {
  let items: GarageItem[] = [];
  if (sectionId === 'pending') items = pendingSorted;
  // Takes the garage's own posts instead of timerMerged, so posts inside a folded series are
  // included and those from VK are not.
  if (sectionId === 'timer') items = scheduledItems;
  return items.filter((item) => env.canEdit(item) && hasKnownStatus(item));
}

function describeEmpty({ searchQuery, isFilterActive, lacksVkQueue }: GarageListInput) {
  // The order matters: after an incomplete load, neither the search nor the filter can be said to
  // have found nothing. If both a search and the ads filter are on, the search decides the text.
  if (lacksVkQueue) return { title: 'Пока пусто: загрузилось не всё' };
  if (searchQuery.trim()) return { title: 'Ничего не найдено' };
  if (isFilterActive) return { title: 'Рекламных постов нет' };
  return {
    title: 'Очередь пуста',
    subtitle: 'Нажмите «+», чтобы создать запись',
    asksForPost: true,
  };
}

function indexItems(rows: GarageListRow[]): Map<string, number> {
  const indices = new Map<string, number>();
  for (const [index, row] of rows.entries()) {
    // Headers, series and VK rows are skipped but still take up an index, so the first item under
    // the first header gets 1.
    if (row.type === 'garage-row') indices.set(row.item.id, index);
  }
  return indices;
}
