import { toASCII, toUnicode } from 'punycode.js';
import { VK_HOSTS } from '@/core/vkHosts';

/**
 * " (site.ru)" for a link that leads outside VK, unless its text names that host: anybody can write "vk.com" there.
 * Whatever shows a link of a stranger shows this beside it.
 */
export function getUnnamedHost(text: string, url: string): string | undefined {
  const host = readableHost(getTargetHost(url));
  const named = getHost(text.trim());
  const isClear = VK_HOSTS.includes(host) || named === host || named === toASCII(host);
  return isClear || !host ? undefined : ` (${host})`;
}

const getHost = (address: string) =>
  /^(?:https?:\/\/)?(?:www\.)?([^/?#\\:]*?)\.?(?:[/?#\\:]|$)/i.exec(address)?.[1]?.toLowerCase() ??
  '';

/** Looks through VK's own redirects, such as vk.com/away.php?to=https%3A%2F%2Fsite.ru. */
function getTargetHost(url: string): string {
  const host = getHost(url);
  // They also work at other names of VK, such as away.vk.com.
  const isVk = VK_HOSTS.some((name) => `.${host}`.endsWith(`.${name}`));
  if (!isVk || !url.includes('?')) return host;
  try {
    const { pathname, searchParams } = new URL(url);
    if (!/^\/+away(?:\.php)?\/*$/i.test(decodeURIComponent(pathname))) return host;
    const to = searchParams.getAll('to').at(-1)?.trim() ?? '';
    const target = new URL(/^https?:/i.test(to) ? to : `https://${to}`);
    return getTargetHost(`https://${target.hostname}${target.pathname}${target.search}`);
  } catch {
    return host;
  }
}

const LATIN = /^[a-z\d-]*$/;
const CYRILLIC = /^[\u0400-\u04FF\d-]+$/;
/** All other Cyrillic letters can be taken for Latin ones. */
const ONLY_CYRILLIC = /[бджзийлмнтфцчшщыэюя]/;

/**
 * Cyrillic names stay as they are read. A part of one that mixes alphabets, or looks Latin before a Latin ending, can
 * imitate the name of another site: it gets its "xn--…" form.
 */
function readableHost(host: string): string {
  const labels = decodeHost(host).split('.');
  const endsInCyrillic = CYRILLIC.test(labels.at(-1) ?? '');
  const isClear = (label: string) =>
    LATIN.test(label) || (CYRILLIC.test(label) && (endsInCyrillic || ONLY_CYRILLIC.test(label)));
  return labels.map((label) => (isClear(label) ? label : toASCII(label))).join('.');
}

function decodeHost(host: string): string {
  try {
    return toUnicode(host);
  } catch {
    return host;
  }
}
