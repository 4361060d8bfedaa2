import { isWebHost } from './isWebHost';

const WEB_SCHEME = /^https?:\/\//i;
const ANY_SCHEME = /^[a-z][a-z\d_+.-]*:/i;
const IPV4 = /^\d{1,3}(?:\.\d{1,3}){3}$/;

// No URL parser refuses such a host, and the phone's takes its time: it is written in JavaScript.
const EVERYDAY_ADDRESS =
  /^https?:\/\/(?:(?!xn--)[a-zа-яё\d](?:[a-zа-яё\d-]*[a-zа-яё\d])?\.)+[a-zа-яё]{2,63}(?::\d{1,4})?(?=[/?#]|$)/i;

/** The http(s) address that a typed text stands for, or null when it is none that may be opened. */
export function normalizeWebUrl(text: string): string | null {
  const scheme = WEB_SCHEME.exec(text)?.[0];
  if (!scheme && ANY_SCHEME.test(text) && !startsWithHostAndPort(text)) return null;
  const address = scheme ? scheme.toLowerCase() + text.slice(scheme.length) : `https://${text}`;
  return EVERYDAY_ADDRESS.test(address) || leadsToWebHost(address) ? address : null;
}

function startsWithHostAndPort(text: string): boolean {
  const colon = text.indexOf(':');
  const dot = text.indexOf('.', 1);
  const dotInside = dot > 0 && dot < colon - 1;
  return dotInside && /^\d+(?:[/?#]|$)/.test(text.slice(colon + 1));
}

function leadsToWebHost(address: string): boolean {
  let url: URL;
  try {
    url = new URL(address);
  } catch {
    return false;
  }
  if (url.protocol !== 'http:' && url.protocol !== 'https:') return false;
  if (url.username || url.password) return false;
  return isWebHost(url.hostname) || IPV4.test(url.hostname);
}
