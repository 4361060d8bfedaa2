import { createContext, type ReactNode, use, useState } from 'react';
import { createStore, type StoreApi, useStore } from 'zustand';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import type { PostPreview } from './actions/GarageActions';
import type { GarageSectionId } from './list/garageSections';

/** The UI state of the garage tab: filters, selection, overlays. It is reset when another garage is shown. */
type GarageTabState = {
  calendarView: boolean;
  collapsedSections: ReadonlySet<GarageSectionId>;
  /** During a search, where all sections start expanded. */
  collapsedInSearch: ReadonlySet<GarageSectionId>;
  /** Root ids of the expanded series. */
  expandedSeries: ReadonlySet<string>;
  onlyAd: boolean;
  searchOpen: boolean;
  searchQuery: string;
  /** The item to scroll to as soon as the list has a row for it. */
  scrollTargetId: string | null;
  /** Selection mode is on while this isn't empty. */
  selectedIds: ReadonlySet<string>;
  /** A question about some of the posts waits for its answer, or the dialog for a time. */
  isAsking: boolean;

  previewItem: GarageItem | null;
  previewVkPost: QueuedVkPost | null;
  postPreview: PostPreview | null;
  /** The pictures in the viewer. */
  images: { addresses: string[]; index: number } | null;
  editingItem: GarageItem | null;
  editingVkPost: QueuedVkPost | null;
  /** A new `key` for every opening mounts a new composer. `savedId`: of the post that it has made, and edits now. */
  composer: { key: number; draft?: CreativityDraft; savedId?: string } | null;
  /** A new post for which the user has yet to say whether it is his own or a team's. */
  unassigned: { draft?: CreativityDraft } | null;
  trash: boolean;
  /** The page of the user's teams. */
  management: boolean;
};

const COLLAPSED_AT_FIRST: ReadonlySet<GarageSectionId> = new Set([
  'suggested',
  'pending',
  'timer',
  'sent',
]);
const NOTHING: ReadonlySet<never> = new Set();

export const NO_SELECTION = { selectedIds: NOTHING };
export const NO_SEARCH = { searchOpen: false, searchQuery: '', collapsedInSearch: NOTHING };
/** Filters would hide what the user has just added, or was led to. */
export const NO_FILTERS = { ...NO_SEARCH, onlyAd: false };

/** The initial state of the list. Pressing the tab that is already open resets it to this; a selection stays. */
export const COLLAPSED_LIST = {
  collapsedSections: COLLAPSED_AT_FIRST,
  expandedSeries: NOTHING,
};

type GarageTabStore = StoreApi<GarageTabState>;

const createGarageTabStore = (): GarageTabStore =>
  createStore<GarageTabState>(() => ({
    ...COLLAPSED_LIST,
    ...NO_SELECTION,
    ...NO_SEARCH,
    calendarView: false,
    onlyAd: false,
    scrollTargetId: null,
    isAsking: false,
    previewItem: null,
    previewVkPost: null,
    postPreview: null,
    images: null,
    editingItem: null,
    editingVkPost: null,
    composer: null,
    unassigned: null,
    trash: false,
    management: false,
  }));

const GarageTabContext = createContext<GarageTabStore | null>(null);

export function GarageTabProvider({ children }: { children: ReactNode }) {
  const [store] = useState(createGarageTabStore);
  return <GarageTabContext value={store}>{children}</GarageTabContext>;
}

/** For event handlers, which read the current state with `getState()`. */
export function useGarageTabStore(): GarageTabStore {
  const store = use(GarageTabContext);
  if (!store) throw new Error('Outside the garage tab');
  return store;
}

/** For rendering: renders again only when the selected value changes. */
export function useGarageTab<T>(select: (state: GarageTabState) => T): T {
  return useStore(useGarageTabStore(), select);
}

/** Closes the previews, which lie over all other overlays, before one of those is opened. */
export const NO_PREVIEWS = {
  previewItem: null,
  previewVkPost: null,
  postPreview: null,
  images: null,
};

/** A full-screen overlay covers the list. */
export const isGarageCovered = (tab: GarageTabState) =>
  Boolean(
    tab.editingItem ||
      tab.editingVkPost ||
      tab.composer ||
      tab.trash ||
      tab.management ||
      tab.previewItem ||
      tab.previewVkPost,
  );

const isSearching = ({ searchQuery }: GarageTabState) => searchQuery.trim() !== '';

export const getCollapsedSections = (tab: GarageTabState) =>
  isSearching(tab) ? tab.collapsedInSearch : tab.collapsedSections;

export const withSectionToggled = (tab: GarageTabState, id: GarageSectionId) => ({
  [isSearching(tab) ? 'collapsedInSearch' : 'collapsedSections']: toggled(
    getCollapsedSections(tab),
    id,
  ),
});

/** Shows the posts of a section, also if the user has collapsed it during a search. */
export const withSectionExpanded = (tab: GarageTabState, id: string) => ({
  collapsedSections: without(tab.collapsedSections, id),
  collapsedInSearch: without(tab.collapsedInSearch, id),
});

const without = <T extends string>(set: ReadonlySet<T>, member: string): ReadonlySet<T> =>
  new Set([...set].filter((each) => each !== member));

/** A copy of the set with the member added, or removed if it was there. */
export function toggled<T>(set: ReadonlySet<T>, member: T): ReadonlySet<T> {
  const next = new Set(set);
  if (!next.delete(member)) next.add(member);
  return next;
}
