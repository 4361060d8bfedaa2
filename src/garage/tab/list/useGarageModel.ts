import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { buildGarageList, type GarageListInput } from './buildGarageList';
import { filterGarage, type GarageFilter, type GaragePosts } from './filterGarage';
import { type GarageSections, garageSections } from './garageSections';

type ListOptions = Omit<
  GarageListInput,
  keyof GarageSections | 'filteredSuggested' | 'searchQuery' | 'isFilterActive' | 'env'
>;

/** Filters the posts and builds the rows of the list. */
export function useGarageModel(loaded: GaragePosts, filter: GarageFilter, options: ListOptions) {
  const shown = useShown(loaded, filter);
  const sections = useSections(shown, filter);
  return { shown, model: useModel(shown.suggested, sections, filter, options) };
}

// Each step is memoized: collapsing a section must not filter and sort thousands of posts again. As these
// functions call no hooks, the React Compiler needs the directive.

function useShown(loaded: GaragePosts, filter: GarageFilter) {
  'use memo';
  return filterGarage(loaded, filter);
}

function useSections(shown: GaragePosts, filter: GarageFilter) {
  'use memo';
  return garageSections(shown, filter);
}

function useModel(
  filteredSuggested: QueuedVkPost[],
  sections: GarageSections,
  { env, searchQuery, onlyAd: isFilterActive }: GarageFilter,
  options: ListOptions,
) {
  'use memo';
  const state = { env, searchQuery, isFilterActive, filteredSuggested };
  return buildGarageList({ ...state, ...sections, ...options });
}
