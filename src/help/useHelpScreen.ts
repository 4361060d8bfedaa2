import { useEffect, useEffectEvent, useState } from 'react';
import { onHardwareBack } from '@/platform/screen/hardwareBack';
import type { HelpPageKey } from '@/ui/help/helpTabs';

type Options = { firstPage: HelpPageKey; anchor?: string; onBack: () => void };

/** State of the help screen: the open page, the search, and the anchor or term that the page highlights. */
export function useHelpScreen({ firstPage, anchor: firstAnchor, onBack }: Options) {
  const [page, setPage] = useState(firstPage);
  const [visited, setVisited] = useState<HelpPageKey[]>([firstPage]);
  const [anchor, setAnchor] = useState(firstAnchor);
  const [term, setTerm] = useState('');
  const [isSearchOpen, setIsSearchOpen] = useState(false);
  const [query, setQuery] = useState('');

  const closeSearch = () => {
    setIsSearchOpen(false);
    setQuery('');
  };

  const show = (key: HelpPageKey, nextTerm: string) => {
    setPage(key);
    setVisited((keys) => (keys.includes(key) ? keys : [...keys, key]));
    setTerm(nextTerm);
    setAnchor(undefined);
    closeSearch();
  };

  const stepBack = useEffectEvent(() => {
    if (isSearchOpen) closeSearch();
    else onBack();
    return true;
  });
  // Registered again when the search opens, because the newest listener is asked first.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => onHardwareBack(() => stepBack()), [isSearchOpen]);

  return {
    page,
    visited,
    anchor,
    term,
    isSearchOpen,
    query,
    setQuery,
    clearTerm: () => setTerm(''),
    openPage: (key: HelpPageKey) => show(key, ''),
    openResult: (key: HelpPageKey) => show(key, query.trim()),
    toggleSearch() {
      if (!isSearchOpen) {
        setIsSearchOpen(true);
        return;
      }
      closeSearch();
      setTerm('');
    },
  };
}
