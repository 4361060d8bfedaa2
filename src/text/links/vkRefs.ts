import { VK_ALT_DOMAIN, VK_DOMAIN, VK_HOSTS } from '@/core/vkHosts';

const HOST = `(?:m\\.|www\\.)?(?:${[VK_DOMAIN, VK_ALT_DOMAIN].join('|').replaceAll('.', '\\.')})`;
const HOST_AND_SLASH = new RegExp(`^(?:https?://)?${HOST}/`, 'i');
const HOST_WITHOUT_SCHEME = new RegExp(`^${HOST}(?:[/?#]|$)`, 'i');

const WALL_POST = /^wall(-?\d+)_\d+/i;
const COMMUNITY = /^(?:club|public|event)(\d+)$/i;
const PERSON = /^id(\d+)$/i;
const SCREEN_NAME = /^[a-z][a-z\d_.]+$/i;
const POST_OR_MEDIA = /^(?:wall|photo|video|clip|album|topic|market|story)-?\d/i;

/** The path of a VK reference: a URL, "@name" and "name" all give "name". */
export function stripVkHost(ref: string): string {
  const address = ref.trim().replace(/^@+/, '').replace(HOST_AND_SLASH, '');
  return trimSlashes(address.split(/[?#]/, 1)[0] ?? '');
}

function trimSlashes(path: string): string {
  let start = 0;
  let end = path.length;
  while (path[start] === '/') start++;
  while (end > start && path[end - 1] === '/') end--;
  return path.slice(start, end);
}

export function isExternalUrl(ref: string): boolean {
  if (!/^\s*https?:/i.test(ref)) return false;
  try {
    return !VK_HOSTS.includes(new URL(ref).hostname.toLowerCase());
  } catch {
    return false;
  }
}

/** The owner id in a VK reference: positive for a person, negative for a community. For a post it is the wall's. */
export function vkRefToOwnerId(ref: string): number | null {
  const path = stripVkHost(ref);
  const owner = (WALL_POST.exec(path) ?? PERSON.exec(path))?.[1];
  if (owner) return Number(owner);
  const community = COMMUNITY.exec(path)?.[1];
  return community ? -Number(community) : null;
}

export function extractVkScreenName(ref: string): string | null {
  if (isExternalUrl(ref) || vkRefToOwnerId(ref) !== null) return null;
  const path = stripVkHost(ref);
  return SCREEN_NAME.test(path) ? path : null;
}

export function vkRefToUrl(ref: string): string {
  const trimmed = ref.trim();
  if (/^https?:\/\//i.test(trimmed)) return trimmed;
  if (HOST_WITHOUT_SCHEME.test(trimmed)) return `https://${trimmed}`;
  return `https://${VK_DOMAIN}/${trimmed.replace(/^@*\/*/, '')}`;
}

/** True for a reference to a person or community, false for posts, media and pages with parameters. */
export function isVkEntityDestination(ref: string): boolean {
  if (/[?#]/.test(ref) || POST_OR_MEDIA.test(stripVkHost(ref))) return false;
  return vkRefToOwnerId(ref) !== null || extractVkScreenName(ref) !== null;
}

/** What VK knows of a short name. */
export type ResolvedName = { type?: string; object_id?: number };

/** Like `vkRefToOwnerId`. A short name can also belong to an application, whose id is that of an unrelated community. */
export function getResolvedOwnerId(found: ResolvedName | null): number | null {
  const { type = '', object_id } = found ?? {};
  if (!object_id) return null;
  if (type === 'user') return object_id;
  return ['group', 'page', 'event'].includes(type) ? -object_id : null;
}
