import { useEffect } from 'react';
import { useBackPress } from '@/ui/layout/useBackPress';
import { NO_SEARCH, NO_SELECTION, useGarageTab, useGarageTabStore } from './garageTabState';

/**
 * What is selected is what is seen: a selection ends with the view that it was made in. Back ends it
 * first, then the search; only then does it leave the tab.
 */
export function useGarageView(groupId: string | null) {
  const tab = useGarageTabStore();
  const view = useGarageTab(({ calendarView, onlyAd, searchQuery }) =>
    [groupId, calendarView, onlyAd, searchQuery.trim()].join('\n'),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: leaving one view ends its selection.
  useEffect(() => () => tab.setState(NO_SELECTION), [tab, view]);

  const step = useGarageTab(({ selectedIds, searchOpen }) => {
    if (selectedIds.size > 0) return NO_SELECTION;
    return searchOpen ? NO_SEARCH : undefined;
  });
  useBackPress(step && (() => tab.setState(step)));
}
