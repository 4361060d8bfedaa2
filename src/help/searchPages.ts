import type { HelpPages } from '@/help/helpPages';
import { type MarkdownNode, parseMarkdown } from '@/help/markdown/parseMarkdown';
import { splitByOccurrences } from '@/text/splitByOccurrences';
import { foldForSearch } from '@/ui/format/foldForSearch';
import { HELP_TABS, type HelpPageKey } from '@/ui/help/helpTabs';

type HelpSearchResult = { key: HelpPageKey; label: string; snippet: string };

const BEFORE = 40;
const AFTER = 80;

/** At most one result a page, with the text around its first match. */
export function searchPages(pages: HelpPages, query: string): HelpSearchResult[] {
  if (foldForSearch(query).length < 2) return [];
  return HELP_TABS.flatMap(({ key, label }) => {
    const text = toPlainText(pages[key] ?? '');
    const match = splitByOccurrences(text, query).find(({ found }) => found);
    if (!match) return [];
    const start = Math.max(0, match.start - BEFORE);
    const end = Math.min(text.length, match.start + match.text.length + AFTER);
    const extract = text.slice(start, end).replace(/\s+/g, ' ').trim();
    const snippet = `${start > 0 ? '...' : ''}${extract}${end < text.length ? '...' : ''}`;
    return [{ key, label, snippet }];
  });
}

const cache = new Map<string, string>();

/** The text of a page without its markup, one line for each paragraph, heading or cell. */
function toPlainText(source: string): string {
  const text = cache.get(source) ?? parseMarkdown(source).map(readNode).join('\n');
  cache.set(source, text);
  return text;
}

const INLINE_PARENTS = ['paragraph', 'heading', 'th', 'td', 'strong', 'em', 's', 'link'];

function readNode({ type, text, children }: MarkdownNode): string {
  return text + children.map(readNode).join(INLINE_PARENTS.includes(type) ? '' : '\n');
}
