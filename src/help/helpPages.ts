import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { HELP_TABS, type HelpPageKey } from '@/ui/help/helpTabs';

/** Markdown by page. Pages that are empty or could not be loaded are missing. */
export type HelpPages = Partial<Record<HelpPageKey, string>>;

const helpPageKey = (key: HelpPageKey) => ['help', key] as const;

export function readCachedPages(cache: QueryClient): HelpPages {
  return withText(HELP_TABS.map(({ key }) => [key, cache.getQueryData(helpPageKey(key))]));
}

export async function fetchPage(key: HelpPageKey): Promise<HelpPages> {
  const { endpoint } = HELP_TABS.find((tab) => tab.key === key) ?? HELP_TABS[0];
  const { data } = await api.get(endpoint, { _isText: true });
  return withText([[key, data]]);
}

/** Fetches all pages at once and leaves out those that fail. */
export async function fetchAllPages(): Promise<HelpPages> {
  const replies = await Promise.allSettled(HELP_TABS.map(({ key }) => fetchPage(key)));
  const arrived = replies.flatMap((reply) => (reply.status === 'fulfilled' ? [reply.value] : []));
  return Object.assign({}, ...arrived);
}

export function cachePages(cache: QueryClient, pages: HelpPages) {
  for (const [key, text] of Object.entries(pages)) {
    cache.setQueryData(helpPageKey(key as HelpPageKey), text);
  }
}

function withText(entries: [HelpPageKey, unknown][]): HelpPages {
  return Object.fromEntries(entries.filter(([, text]) => typeof text === 'string' && text));
}
