import { VK_DOMAIN } from '@/core/vkHosts';
import { findWebLinks } from './links/findWebLinks';
import { normalizeWebUrl } from './links/normalizeWebUrl';
import { findWikiLinks, type WikiLink } from './links/wikiLinks';

/** A part of a text as it is shown: plain, a link to a `url`, or a link to the VK page `vkRef`, such as "@name". */
export type ContentPart = { text: string; url?: string; vkRef?: string };

const VK_ITEM = /^(?:wall|photo|video|clip|album|topic|market|story)-?\d+_\d+$/i;
const VK_NAME = /^@?[a-z][a-z\d_.]*$/i;

/** Splits a text into plain parts and links. Rows that show only its start stop after `enough` characters. */
export function parseContentText(text: string, enough = Number.POSITIVE_INFINITY): ContentPart[] {
  const parts: ContentPart[] = [];
  let done = 0;
  let wanted = enough;
  for (const link of findWikiLinks(text)) {
    const run = text.slice(done, link.start);
    parts.push(...plainParts(takeStart(run, wanted)));
    wanted -= run.length;
    if (wanted <= 0) return parts;
    parts.push(wikiPart(link));
    wanted -= link.caption.length;
    done = link.end;
  }
  parts.push(...plainParts(takeStart(text.slice(done), wanted)));
  return parts;
}

// Cuts at white space, so that no link is shortened.
function takeStart(run: string, wanted: number): string {
  if (run.length <= wanted) return run;
  const space = run.slice(wanted).search(/\s/);
  return space < 0 ? run : run.slice(0, wanted + space);
}

function plainParts(run: string): ContentPart[] {
  const parts: ContentPart[] = [];
  let done = 0;
  for (const { start, end, raw } of findWebLinks(run)) {
    const url = normalizeWebUrl(raw);
    if (!url) continue;
    if (start > done) parts.push({ text: run.slice(done, start) });
    parts.push({ text: raw, url });
    done = end;
  }
  if (done < run.length) parts.push({ text: run.slice(done) });
  return parts;
}

function wikiPart({ ref, caption }: WikiLink): ContentPart {
  const url = normalizeWebUrl(ref);
  if (url) return { text: caption, url };
  if (VK_ITEM.test(ref)) return { text: caption, url: `https://${VK_DOMAIN}/${ref}` };
  if (VK_NAME.test(ref)) return { text: caption, vkRef: ref };
  return { text: caption };
}

/**
 * The text as readers see it, with the captions of wiki links; other links are shown as they are written. Of a long one
 * at least the first `enough` characters.
 */
export function getVisibleText(text: string, enough = Number.POSITIVE_INFINITY): string {
  let visible = '';
  let done = 0;
  for (const { start, end, caption } of findWikiLinks(text)) {
    visible += text.slice(done, start) + caption;
    done = end;
  }
  return takeStart(visible + text.slice(done), enough);
}

/** The length of the text as readers see it: of a wiki link only the caption counts. */
export function contentTextLength(text: string): number {
  let length = text.length;
  for (const { start, end, caption } of findWikiLinks(text)) length -= end - start - caption.length;
  return length;
}
