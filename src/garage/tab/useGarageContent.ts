import { isAxiosError, isCancel } from 'axios';
import { useEffect, useEffectEvent, useState } from 'react';
import { useAutoRefresh } from '@/core/cache/useAutoRefresh';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { useGarageList } from '@/garage/data/useGarageList';
import { useVkPostponed, useVkSuggested } from '@/garage/data/vkQueue/vkQueue';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { useNextValue } from '@/ui/list/useNextValue';
import { useAppTheme } from '@/ui/ThemeProvider';
import { closedSections, useGarageTab } from './garageTabState';
import { useGarageModel } from './list/useGarageModel';
import { useRefreshWhenDue } from './useRefreshWhenDue';

const BEHIND_TABS_MS = 1000;
const SUGGESTED_WAIT_MS = 600;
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

  // Suggestions stand above most posts, and would push them from under the finger if they came a moment later.
  const [isWaitOver, setIsWaitOver] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsWaitOver(true), SUGGESTED_WAIT_MS);
    return () => clearTimeout(timer);
  }, []);
  const isWaiting = suggested.isLoading && !isWaitOver && !list.isError;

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
  useRefreshWhenDue(list.data ?? NO_ITEMS, list.refetch);

  // The search field and the section headers answer at once; the rows follow as soon as there is time.
  const searchQuery = useNextValue(useGarageTab((tab) => tab.searchQuery));
  const collapsedSections = useNextValue(useGarageTab(closedSections));
  const onlyAd = useGarageTab((tab) => tab.onlyAd);
  const expandedSeries = useGarageTab((tab) => tab.expandedSeries);

  const isLoadingMore = list.isFetchingNextPage || suggested.isLoading || postponed.isLoading;
  const postponedPosts = postponed.data ?? NO_POSTS;
  const { shown, model } = useGarageModel(
    {
      items: list.data ?? NO_ITEMS,
      suggested: (!isShared && suggested.data) || NO_POSTS,
      postponed: postponedPosts,
    },
    { scope, groupId, activeGroupId: env.groupId, searchQuery, onlyAd },
    {
      collapsedSections,
      expandedSeries,
      colors,
      adsAllowed: env.adsAllowed,
      canPublish: env.canPublish,
      hasNextPage: list.hasNextPage,
      isFetchingNextPage: isLoadingMore,
      // Another value makes the list ask for more again, as it does when the tab comes to the front.
      loadedAt: isTabActive ? list.dataUpdatedAt : 0,
    },
  );

  // With most posts filtered away the list is always near its end: only a reload goes on after a failed page.
  function loadMore() {
    if (list.hasNextPage && !list.isFetchingNextPage && !list.isFetchNextPageError) {
      void list.fetchNextPage();
    }
  }

  // The calendar, a search and the ads filter are about all posts, not about those scrolled past. So are
  // the other tabs, where found posts ask for them; there they come slowly, so that nothing waits for them.
  const calendarView = useGarageTab((tab) => tab.calendarView);
  const needsAll = !isTabActive || calendarView || onlyAd || searchQuery.trim() !== '';
  const loadRest = useEffectEvent(loadMore);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each load that ends leads to the next.
  useEffect(() => {
    if (!needsAll) return;
    const timer = setTimeout(loadRest, isTabActive ? 0 : BEHIND_TABS_MS);
    return () => clearTimeout(timer);
  }, [needsAll, isTabActive, list.dataUpdatedAt, list.isFetching]);

  return {
    env,
    list,
    isLoading: list.isLoading || isWaiting,
    postponed: postponedPosts,
    loadMore: () => isTabActive && loadMore(),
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
