import { VK_DOMAIN } from '@/core/vkHosts';
import { findWebLinks } from './links/findWebLinks';
import { normalizeWebUrl } from './links/normalizeWebUrl';
import { findWikiLinks, type WikiLink } from './links/wikiLinks';

/** A piece of a text as shown: plain, leading to a web address, or to a VK page by its reference. */
export type ContentPart = { text: string; url?: string; vkRef?: string };

const VK_ITEM = /^(?:wall|photo|video|clip|album|topic|market|story)-?\d+_\d+$/i;
const VK_NAME = /^@?[a-z][a-z\d_.]*$/i;

/** With `enough`, parsing may stop once the parts hold that many characters: rows draw only a text's start. */
export function parseContentText(text: string, enough = Number.POSITIVE_INFINITY): ContentPart[] {
  const parts: ContentPart[] = [];
  let done = 0;
  let wanted = enough;
  for (const link of findWikiLinks(text)) {
    const run = text.slice(done, link.start);
    parts.push(...plainParts(startOf(run, wanted)));
    wanted -= run.length;
    if (wanted <= 0) return parts;
    parts.push(wikiPart(link));
    wanted -= link.caption.length;
    done = link.end;
  }
  parts.push(...plainParts(startOf(text.slice(done), wanted)));
  return parts;
}

// Web links hold no white space, so a cut there never shortens one.
function startOf(run: string, wanted: number): string {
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
