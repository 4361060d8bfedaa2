import { isAxiosError, isCancel } from 'axios';
import { useEffect, useEffectEvent } from 'react';
import { useAutoRefresh } from '@/core/cache/useAutoRefresh';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import type { GarageScope } from '@/garage/data/scope/garageScope';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { useGarageList } from '@/garage/data/useGarageList';
import { useVkPostponed, useVkSuggested } from '@/garage/data/vkQueue/vkQueue';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { useNextValue } from '@/ui/list/useNextValue';
import { useAppTheme } from '@/ui/ThemeProvider';
import { closedSections, useGarageTab } from './garageTabState';
import { buildGarageList, type GarageListInput } from './list/buildGarageList';
import { filterItems, filterVkPosts, type GarageFilter } from './list/filterGarage';
import { groupGarage, mergeTimers } from './list/groupGarage';

const NO_ITEMS: GarageItem[] = [];
const NO_POSTS: QueuedVkPost[] = [];

/** What the garage shows of everything that is loaded, and how it is kept fresh. */
export function useGarageContent(selection: GarageScopeSelection, isTabActive: boolean) {
  const { scope, groupId } = selection;
  const isShared = scope.kind === 'shared';
  const { colors } = useAppTheme();
  const list = useGarageList();
  const env = useGarageEnv();
  const suggested = useVkSuggested(!isShared);
  const postponed = useVkPostponed(true);

  async function refresh() {
    if (!isShared) void suggested.refetch();
    void postponed.refetch();
    await list.refetch();
  }
  const { refreshing, handleRefresh } = useAutoRefresh({
    onRefresh: refresh,
    intervalMs: env.autoRefreshMin * 60_000,
    foregroundOnly: isShared,
    enabled: env.autoRefreshMin > 0 && (!isShared || isTabActive),
  });

  // The search field and the section headers answer at once; the rows follow as soon as there is time.
  const searchQuery = useNextValue(useGarageTab((tab) => tab.searchQuery));
  const collapsedSections = useNextValue(useGarageTab(closedSections));
  const onlyAd = useGarageTab((tab) => tab.onlyAd);
  const expandedSeries = useGarageTab((tab) => tab.expandedSeries);

  const items = list.data ?? NO_ITEMS;
  const suggestedPosts = (!isShared && suggested.data) || NO_POSTS;
  const postponedPosts = postponed.data ?? NO_POSTS;
  const shown = useShownPosts(items, suggestedPosts, postponedPosts, {
    scope,
    groupId,
    activeGroupId: env.groupId,
    searchQuery,
    onlyAd,
  });
  const sections = useSections(shown, scope, onlyAd);
  const isLoadingMore =
    list.isFetchingNextPage ||
    (countListed(sections) === 0 && (suggested.isLoading || postponed.isLoading));
  const model = useListModel(shown, sections, {
    collapsedSections,
    expandedSeries,
    searchQuery,
    isFilterActive: onlyAd,
    colors,
    scope,
    adsAllowed: env.adsAllowed,
    canPublish: env.canPublish,
    hasNextPage: list.hasNextPage,
    isFetchingNextPage: isLoadingMore,
    // Another value makes the list ask for more again, as it does when the tab comes to the front.
    loadedAt: isTabActive ? list.dataUpdatedAt : 0,
  });

  // With its sections closed the list is always near its end: it loads on only while somebody looks at it,
  // and after a failed page only once it was reloaded.
  function loadMore() {
    const mayLoad = isTabActive && !list.isFetchingNextPage && !list.isFetchNextPageError;
    if (mayLoad && list.hasNextPage) void list.fetchNextPage();
  }

  // The calendar, a search and the ads filter are about all posts, not about those scrolled past.
  const calendarView = useGarageTab((tab) => tab.calendarView);
  const needsAll = calendarView || onlyAd || searchQuery.trim() !== '';
  const loadRest = useEffectEvent(loadMore);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each load that ends leads to the next.
  useEffect(() => {
    if (needsAll) loadRest();
  }, [needsAll, isTabActive, list.dataUpdatedAt, list.isFetching]);

  return {
    env,
    list,
    postponed: postponedPosts,
    loadMore,
    isLoadingMore,
    model,
    searchQuery,
    shown,
    refreshing,
    handleRefresh,
    problem: garageProblem(list.error, list.data !== undefined, isShared),
  };
}

export type GarageContent = ReturnType<typeof useGarageContent>;

// Three steps in hooks of their own, so that each runs only when its own input changes: folding a
// section neither filters nor sorts thousands of posts again. They call no hooks, so the compiler
// remembers their results only when told to.

type ShownPosts = { items: GarageItem[]; suggested: QueuedVkPost[]; postponed: QueuedVkPost[] };

function useShownPosts(
  items: GarageItem[],
  suggested: QueuedVkPost[],
  postponed: QueuedVkPost[],
  { scope, groupId, activeGroupId, searchQuery, onlyAd }: GarageFilter,
): ShownPosts {
  'use memo';
  const filter = { scope, groupId, activeGroupId, searchQuery, onlyAd };
  return {
    items: filterItems(items, filter),
    suggested: filterVkPosts(suggested, filter),
    postponed: filterVkPosts(postponed, filter),
  };
}

function useSections({ items, postponed }: ShownPosts, scope: GarageScope, onlyAd: boolean) {
  'use memo';
  const groups = groupGarage(items);
  return {
    ...groups,
    sentItems: scope.kind === 'shared' ? groups.sentItems : NO_ITEMS,
    timerMerged: mergeTimers(groups.scheduledItems, onlyAd ? NO_POSTS : postponed),
  };
}

type Sections = ReturnType<typeof useSections>;

const countListed = (sections: Sections) =>
  sections.failedSorted.length +
  sections.warnedSorted.length +
  sections.pendingSorted.length +
  sections.scheduledItems.length +
  sections.sentItems.length;

type ListState = Omit<GarageListInput, keyof Sections | 'filteredSuggested'>;

function useListModel(shown: ShownPosts, sections: Sections, state: ListState) {
  'use memo';
  return buildGarageList({
    ...state,
    ...sections,
    filteredSuggested: shown.suggested,
  });
}

type GarageProblem = { text: string; isTransient: boolean };

/** A passing failure leaves the list where it is; any other takes its place. */
function garageProblem(
  error: Error | null,
  wasLoaded: boolean,
  isShared: boolean,
): GarageProblem | null {
  const isCancelled = isCancel(error);
  if (!error || (isShared && isCancelled)) return null;
  const status = isAxiosError(error) ? error.response?.status : undefined;
  const mayPass = status === undefined || status === 429 || status >= 500;
  return {
    text: extractErrorMessage(error),
    isTransient: wasLoaded && !isCancelled && mayPass,
  };
}
