import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { buildGarageList, type GarageListInput } from './buildGarageList';
import { filterGarage, type GarageFilter, type GaragePosts } from './filterGarage';
import { type GarageSections, garageSections } from './garageSections';

type Look = Omit<
  GarageListInput,
  keyof GarageSections | 'filteredSuggested' | 'searchQuery' | 'isFilterActive' | 'scope'
>;

/** The posts that are shown, and the list's rows made of them. */
export function useGarageModel(loaded: GaragePosts, filter: GarageFilter, look: Look) {
  const shown = useShown(loaded, filter);
  const sections = useSections(shown, filter);
  return { shown, model: useModel(shown.suggested, sections, filter, look) };
}

// Each step runs only when its own input changes: folding a section neither filters nor sorts thousands
// of posts again. They call no hooks, so the compiler remembers their results only when told to.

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
  { scope, searchQuery, onlyAd: isFilterActive }: GarageFilter,
  look: Look,
) {
  'use memo';
  const state = { scope, searchQuery, isFilterActive, filteredSuggested };
  return buildGarageList({ ...state, ...sections, ...look });
}
