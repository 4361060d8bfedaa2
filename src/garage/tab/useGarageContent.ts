import { useQueryClient } from '@tanstack/react-query';
import { isAxiosError, isCancel } from 'axios';
import { useEffect, useEffectEvent, useState } from 'react';
import { isRateLimitPaused } from '@/core/api/rateLimit';
import { useRefetchOnReturn } from '@/core/cache/listFreshness';
import { useAutoRefresh } from '@/core/cache/useAutoRefresh';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { reloadSettings } from '@/core/settings/settings';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import { useGarageList } from '@/garage/data/useGarageList';
import { useVkPostponed, useVkSuggested, VK_SUGGESTED_KEY } from '@/garage/data/vkQueue/vkQueue';
import { useUnfinishedSeries } from '@/garage/data/writes/useUnfinishedSeries';
import type { GarageItem } from '@/records/posts/garage';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { serviceNow } from '@/records/serviceClock';
import { loadNextPage } from '@/ui/list/useNextPage';
import { useNextValue } from '@/ui/list/useNextValue';
import { useQueryProblem } from '@/ui/list/useQueryProblem';
import { useAppTheme } from '@/ui/ThemeProvider';
import { useNow } from '@/ui/useNow';
import { getCollapsedSections, useGarageTab } from './garageTabState';
import { filterGarage } from './list/filterGarage';
import { useGarageModel } from './list/useGarageModel';

const SUGGESTED_WAIT_MS = 600;
const NO_ITEMS: GarageItem[] = [];
const NO_POSTS: QueuedVkPost[] = [];

/** Loads the garage, filters it for the list and the calendar, and refreshes it. */
export function useGarageContent(selection: GarageScopeSelection, isTabActive: boolean) {
  const { groupId } = selection;
  const { colors } = useAppTheme();
  const client = useQueryClient();
  const list = useGarageList();
  useUnfinishedSeries(list.dataUpdatedAt);
  const env = useGarageEnv();
  const suggested = useVkSuggested(env.canManageVkQueues);
  const postponed = useVkPostponed(true);

  // Suggestions stand above most posts. Wait a little for them, so that they don't push the others down
  // while the user is about to press one.
  const [hasWaitedLongEnough, setHasWaitedLongEnough] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setHasWaitedLongEnough(true), SUGGESTED_WAIT_MS);
    return () => clearTimeout(timer);
  }, []);
  const { problem, retry } = useQueryProblem(list);
  const isWaitingForSuggested = suggested.isLoading && !hasWaitedLongEnough && !problem;

  useRefetchOnReturn(list.queryKey, isTabActive, { keepsPages: true });
  useRefetchOnReturn(VK_SUGGESTED_KEY, isTabActive && env.canManageVkQueues);
  useRefetchOnReturn(postponed.queryKey, isTabActive);

  async function refresh(isBackground: boolean) {
    const options = { cancelRefetch: !isBackground };
    if (!isBackground) {
      void reloadSettings(client);
      void selection.checkTeams();
    }
    if (env.canManageVkQueues) void suggested.refetch(options);
    void postponed.refetch(options);
    await list.refetch({ isBackground });
  }
  const { refreshing, handleRefresh } = useAutoRefresh({
    onRefresh: () => refresh(false),
    onBackgroundRefresh: () => refresh(true),
    intervalMs: env.autoRefreshMin * 60_000,
    enabled: env.autoRefreshMin > 0 && isTabActive,
  });
  useRefreshWhenDue((isTabActive && list.data) || NO_ITEMS, (ids) =>
    list.refetchItems(ids).catch(() => list.refetch({ isBackground: true })),
  );

  // Deferred values: the search field and the section headers react at once, the rows a moment later.
  const searchQuery = useNextValue(useGarageTab((tab) => tab.searchQuery));
  const collapsedSections = useNextValue(useGarageTab(getCollapsedSections));
  const onlyAd = useGarageTab((tab) => tab.onlyAd);
  const expandedSeries = useGarageTab((tab) => tab.expandedSeries);

  const vkQueues = env.canManageVkQueues ? [postponed, suggested] : [postponed];
  const unread = vkQueues.filter(({ data, error }) => !data && error && !isCancel(error));
  const isLoadingMore = list.isFetchingNextPage || suggested.isLoading || postponed.isLoading;
  const postponedPosts = postponed.data ?? NO_POSTS;
  const loaded = {
    items: list.data ?? NO_ITEMS,
    suggested: (env.canManageVkQueues && suggested.data) || NO_POSTS,
    postponed: postponedPosts,
  };
  const filter = { env, groupId, activeGroupId: env.groupId, searchQuery, onlyAd };
  const { shown, model } = useGarageModel(loaded, filter, {
    collapsedSections,
    expandedSeries,
    colors,
    hasNextPage: list.hasNextPage,
    isFetchingNextPage: isLoadingMore,
    lacksVkQueue: unread.length > 0,
    // The list asks for a next page only after its rows have changed. This value changes them: after each
    // load, and when the tab comes to the front.
    loadedAt: isTabActive ? list.dataUpdatedAt : 0,
  });

  // With most posts filtered out the list is always near its end, so it would retry a failed page in a loop.
  // Only a refetch goes on after a failure.
  function loadMore() {
    if (list.hasNextPage && !list.isFetchingNextPage && !list.isFetchNextPageError) {
      void loadNextPage(list);
    }
  }

  // The calendar, a search and the ads filter need all pages, not only those scrolled to.
  const calendarView = useGarageTab((tab) => tab.calendarView);
  const isFiltered = onlyAd || searchQuery.trim() !== '';
  const needsAll = isTabActive && (calendarView || isFiltered);
  const loadRest = useEffectEvent(loadMore);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the end of one load triggers the next.
  useEffect(() => {
    if (needsAll) loadRest();
  }, [needsAll, list.dataUpdatedAt, list.isFetching]);

  return {
    env,
    list,
    isLoading: (list.isLoading && !problem) || isWaitingForSuggested,
    postponed: postponedPosts,
    loadMore: () => isTabActive && loadMore(),
    isLoadingMore,
    model,
    searchQuery,
    shown,
    /** For the calendar, which tells what the search and the ads filter hide. */
    all:
      calendarView && isFiltered
        ? filterGarage(loaded, { ...filter, searchQuery: '', onlyAd: false })
        : shown,
    refreshing,
    handleRefresh,
    /** The posts that wait at VK could not be loaded, so that days and sections look free that may not be. */
    vkProblem: unread[0] && {
      text: `Посты, которые ждут во ВКонтакте, не загрузились. ${extractErrorMessage(unread[0].error)}`,
      retry: () => {
        for (const query of unread) void query.refetch();
      },
    },
    problem: problem !== null && {
      text: problem,
      /** Shown above the loaded list, any other in its place. */
      isTransient: list.data !== undefined && isTransient(list.error),
      retry,
    },
  };
}

export type GarageContent = ReturnType<typeof useGarageContent>;

function isTransient(error: Error | null): boolean {
  const status = isAxiosError(error) ? error.response?.status : undefined;
  return status === undefined || status === 429 || status >= 500;
}

/** After this time an overdue post no longer triggers refetches. */
const REFRESH_FOR_MS = 600_000;

/** The service publishes scheduled posts by itself: refetches those that are due every minute. */
function useRefreshWhenDue(
  items: readonly GarageItem[],
  refetchItems: (ids: string[]) => Promise<unknown>,
) {
  const minute = useNow().getTime();
  const refreshIfDue = useEffectEvent(() => {
    const isDue = ({ status, scheduled_at }: GarageItem) => {
      const overdueMs = serviceNow() - Date.parse(scheduled_at ?? '');
      return (
        status !== 'sent' && status !== 'failed' && overdueMs >= 0 && overdueMs < REFRESH_FOR_MS
      );
    };
    const due = items.filter(isDue).map(({ id }) => id);
    if (!isRateLimitPaused() && due.length > 0) void refetchItems(due);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: once a minute.
  useEffect(() => refreshIfDue(), [minute]);
}
