const WEB_SCHEME = /^https?:\/\//i;
const ANY_SCHEME = /^[a-z][a-z\d_+.-]*:/i;
const IPV4 = /^\d{1,3}(?:\.\d{1,3}){3}$/;

// Ordinary URLs, which need no parsing: React Native's `URL` is slow, because it is written in JavaScript.
const EVERYDAY_ADDRESS =
  /^https?:\/\/(?:(?!xn--)[a-zа-яё\d](?:[a-zа-яё\d-]*[a-zа-яё\d])?\.)+[a-zа-яё]{2,63}(?::\d{1,4})?(?=[/?#]|$)/i;

/** Completes a typed address to an http(s) URL; null when it isn't one that may be opened. */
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

const LABEL = /^[\p{L}\p{N}](?:[\p{L}\p{N}-]*[\p{L}\p{N}])?$/u;
const TOP_LABEL = /^(?:\p{L}{2,63}|xn--[a-z\d-]+)$/iu;

function isWebHost(host: string): boolean {
  const labels = host.split('.');
  const top = labels.pop() ?? '';
  return labels.length > 0 && TOP_LABEL.test(top) && labels.every((label) => LABEL.test(label));
}
