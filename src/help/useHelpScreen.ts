import { useEffect, useEffectEvent, useState } from 'react';
import { onHardwareBack } from '@/platform/screen/hardwareBack';
import type { HelpPageKey } from '@/ui/help/helpTabs';

type Options = { firstPage: HelpPageKey; anchor?: string; onBack: () => void };

/** Which page is open, what is searched for and what the page is to show of it. */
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
  // Installed anew with the search, to stay ahead of every listener that came meanwhile.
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
