import { createContext, type ReactNode, use, useState } from 'react';
import { createStore, type StoreApi, useStore } from 'zustand';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import type { PostPreview } from './actions/GarageActions';
import type { GarageSectionId } from './list/garageSections';

/** What the garage tab shows and what lies open above it; ends with the garage that is shown. */
export type GarageTabState = {
  calendarView: boolean;
  collapsedSections: ReadonlySet<GarageSectionId>;
  /** A search has sections of its own, all open at first. */
  collapsedInSearch: ReadonlySet<GarageSectionId>;
  /** The roots of the series shown with their posts. */
  expandedSeries: ReadonlySet<string>;
  onlyAd: boolean;
  searchOpen: boolean;
  searchQuery: string;
  /** The item to scroll to as soon as the list has a row for it. */
  scrollTargetId: string | null;
  /** Selection mode lasts while this holds something. */
  selectedIds: ReadonlySet<string>;

  previewItem: GarageItem | null;
  previewVkPost: QueuedVkPost | null;
  postPreview: PostPreview | null;
  /** The pictures in the viewer. */
  images: { addresses: string[]; index: number } | null;
  editingItem: GarageItem | null;
  editingVkPost: QueuedVkPost | null;
  /** A new key for every opening, so that each starts with a fresh composer. */
  composer: { key: number; draft?: CreativityDraft } | null;
  trash: boolean;
};

const CLOSED_AT_FIRST: ReadonlySet<GarageSectionId> = new Set([
  'suggested',
  'pending',
  'timer',
  'sent',
]);
const NOTHING: ReadonlySet<never> = new Set();

export const NO_SELECTION = { selectedIds: NOTHING };
export const NO_SEARCH = { searchOpen: false, searchQuery: '', collapsedInSearch: NOTHING };

/** The list as it is on arrival; a touch on the shown tab brings it back. */
export const FOLDED_LIST = {
  ...NO_SELECTION,
  collapsedSections: CLOSED_AT_FIRST,
  expandedSeries: NOTHING,
};

export type GarageTabStore = StoreApi<GarageTabState>;

const createGarageTabStore = (): GarageTabStore =>
  createStore<GarageTabState>(() => ({
    ...FOLDED_LIST,
    ...NO_SEARCH,
    calendarView: false,
    onlyAd: false,
    scrollTargetId: null,
    previewItem: null,
    previewVkPost: null,
    postPreview: null,
    images: null,
    editingItem: null,
    editingVkPost: null,
    composer: null,
    trash: false,
  }));

const GarageTabContext = createContext<GarageTabStore | null>(null);

export function GarageTabProvider({ children }: { children: ReactNode }) {
  const [store] = useState(createGarageTabStore);
  return <GarageTabContext value={store}>{children}</GarageTabContext>;
}

/** For handlers: read with `getState()` at the moment of the touch, change with `setState()`. */
export function useGarageTabStore(): GarageTabStore {
  const store = use(GarageTabContext);
  if (!store) throw new Error('Outside the garage tab');
  return store;
}

/** For drawing: draws again only when the selected value changes. */
export function useGarageTab<T>(select: (state: GarageTabState) => T): T {
  return useStore(useGarageTabStore(), select);
}

/** What lies over everything else: to be closed before something is to be seen below. */
export const NO_PREVIEWS = {
  previewItem: null,
  previewVkPost: null,
  postPreview: null,
  images: null,
};

/** A layer that fills the screen lies above the list. */
export const isGarageCovered = (tab: GarageTabState) =>
  Boolean(
    tab.editingItem ||
      tab.editingVkPost ||
      tab.composer ||
      tab.trash ||
      tab.previewItem ||
      tab.previewVkPost,
  );

const isSearching = ({ searchQuery }: GarageTabState) => searchQuery.trim() !== '';

/** The closed sections of what is shown. */
export const closedSections = (tab: GarageTabState) =>
  isSearching(tab) ? tab.collapsedInSearch : tab.collapsedSections;

export const withSectionToggled = (tab: GarageTabState, id: GarageSectionId) => ({
  [isSearching(tab) ? 'collapsedInSearch' : 'collapsedSections']: toggled(closedSections(tab), id),
});

/** The set with the member put in or taken out. */
export function toggled<T>(set: ReadonlySet<T>, member: T): ReadonlySet<T> {
  const next = new Set(set);
  if (!next.delete(member)) next.add(member);
  return next;
}
