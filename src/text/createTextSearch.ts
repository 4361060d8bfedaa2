import { decodeUrlsInText } from '@/ui/format/decodeUrlsInText';
import { foldForSearch } from '@/ui/format/foldForSearch';
import { getVisibleText } from './parseContentText';

// Addresses are shown decoded in some places, and as they are stored in others.
function foldVisibleText(text: string): string {
  const visible = getVisibleText(text);
  return foldForSearch(visible.includes('%') ? decodeUrlsInText(visible) : visible);
}

// Records are never mutated, so each text is folded once, not with every key press.
const foldedTexts = new WeakMap<object, string>();

/** Returns a function that tells whether the text of a record, as readers see it, holds the query. An empty one is in all. */
export function createTextSearch(query: string) {
  const wanted = foldVisibleText(query);
  return (record: object, text: string | null | undefined): boolean => {
    if (!wanted) return true;
    let folded = foldedTexts.get(record);
    if (folded === undefined) {
      folded = foldVisibleText(text ?? '');
      foldedTexts.set(record, folded);
    }
    return folded.includes(wanted);
  };
}
