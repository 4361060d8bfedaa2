import { sanitizeText } from '@/ui/format/sanitizeText';

const link = /https?:\/\/\S*/g;

/** Decodes the links in a text for display. Some of them wouldn't work any more, so never save the result. */
export function decodeUrlsInText(text: string | null | undefined): string {
  return sanitizeText(text).replace(link, decode);
}

/** Decodes the links in a text for an editor: they still lead to the same page when they are saved. */
export function decodeUrlsForEditing(text: string | null | undefined): string {
  return sanitizeText(text).replace(link, (url) =>
    url.replace(/(?:%[89a-f][0-9a-f])+/gi, (escapes) =>
      // Only letters and digits, because a decoded space or quotation mark would end the link.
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
