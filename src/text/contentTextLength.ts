import { findWikiLinks } from './links/wikiLinks';

/** The length of a text as the reader sees it: a wiki link counts by its caption. */
export function contentTextLength(text: string): number {
  let length = text.length;
  for (const { start, end, caption } of findWikiLinks(text)) length -= end - start - caption.length;
  return length;
}
