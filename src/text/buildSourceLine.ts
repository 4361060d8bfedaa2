import { decode } from 'punycode.js';
import { VK_DOMAIN } from '@/core/vkHosts';
import { escapeRegExp } from './escapeRegExp';
import { findWikiLinks, mapOutsideWikiLinks } from './links/wikiLinks';

type Source = {
  sourceUrl: string;
  sourceGroupName?: string;
  sourceTemplate?: string;
  vkSourceTemplate?: string;
};

/** The line under a post that names its source, made from the templates in the account's settings. */
export const buildSourceLine = (source: Source): string =>
  fillSourceTemplate(source).replace(
    /\[([^\]|]*)\|([^\]]*)\]/g,
    (_, ref: string, caption: string) => (caption.trim() ? caption : ref),
  );

/** Puts the links of the template back into a line that was reworded, where their captions are left. */
export function linkSourceLine(reworded: string, source: Source): string {
  const filled = fillSourceTemplate(source);
  return findWikiLinks(filled).reduce((line, { start, end, caption }) => {
    if (!caption.trim()) return line;
    const name = escapeRegExp(caption);
    // The name may also be a part of another word, or of an address.
    const found = new RegExp(`(?<![\\p{L}\\p{N}_@./])${name}(?![\\p{L}\\p{N}_]|[./]\\w)`, 'u');
    return mapOutsideWikiLinks(line, (run) => run.replace(found, () => filled.slice(start, end)));
  }, reworded);
}

/** The same line as VK gets it: with its links. */
export function fillSourceTemplate({
  sourceUrl,
  sourceGroupName = '',
  sourceTemplate = 'Источник: {url}',
  vkSourceTemplate = 'Источник: [{url}|{group}]',
}: Source): string {
  const template = sourceUrl.includes(VK_DOMAIN) ? vkSourceTemplate : sourceTemplate;
  return template
    .replace('{url}', () => readableAddress(sourceUrl))
    .replace('{group}', () => sourceGroupName)
    .replace('{author_name}', () => sourceGroupName);
}

function readableAddress(address: string): string {
  if (!address.includes('xn--')) return address;
  let url: URL;
  try {
    url = new URL(address);
  } catch {
    return address;
  }
  const host = url.hostname.split('.').map(readableLabel).join('.');
  const port = url.port && `:${url.port}`;
  return `${url.protocol}//${host}${port}${url.pathname}${url.search}${url.hash}`;
}

function readableLabel(label: string): string {
  if (!label.startsWith('xn--')) return label;
  try {
    return decode(label.slice(4));
  } catch {
    return label;
  }
}
