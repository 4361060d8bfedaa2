import { sanitizeText } from '@/ui/format/sanitizeText';

const link = /https?:\/\/\S*/g;

/** Readable links, for text that is only shown: some of them no longer work when saved. */
export function decodeUrlsInText(text: string | null | undefined): string {
  return sanitizeText(text).replace(link, decode);
}

/** Readable links that still lead to the same place, for text that an editor will save again. */
export function decodeUrlsForEditing(text: string | null | undefined): string {
  return sanitizeText(text).replace(link, (url) =>
    url.replace(/(?:%[89a-f][0-9a-f])+/gi, (escapes) =>
      // Only letters and digits: a decoded space or quotation mark would end the link too early.
      decode(escapes).replace(/[^\p{L}\p{M}\p{N}%]/gu, encodeURIComponent),
    ),
  );
}

function decode(escapes: string): string {
  try {
    return decodeURIComponent(escapes);
  } catch {
    return escapes;
  }
}
