import { VK_HOSTS } from '@/core/vkHosts';
import type { StopWordRule } from '@/records/settings/guard';
import { cutText } from '@/ui/format/cutText';

export const STOP_WORDS_MAX = 200;
const STOP_WORD_MAX_LEN = 64;
export const ALLOWED_DOMAINS_MAX = 50;
const DOMAIN_MAX_LEN = 253;
const PATTERN_STARS_MAX = 2;

export const VK_DOMAIN_REASON = 'Ссылки ВКонтакте настраиваются отдельным правилом';

type Refused = { value: string; reason: string };

export type Added = {
  /** The number of entries that the list had already. */
  duplicates: number;
  /** The list is full. */
  overflow: boolean;
  invalid: Refused[];
  /** The typed text that was not added. */
  left: string[];
};

/** The first reason why something was not added to a list of at most `max` entries. */
export const explainRefusal = ({ invalid, overflow }: Added, max: number): string | undefined =>
  invalid[0]?.reason ?? (overflow ? `Больше ${max} не поместится` : undefined);

function splitWordsInput(text: string): string[] {
  return text
    .split(/[,\n\r\t]+/)
    .map((piece) => piece.trim())
    .filter(Boolean);
}

/** Patterns with the same key are the same rule. */
export const normalizePatternKey = (pattern: string) =>
  pattern.trim().toLowerCase().replaceAll('ё', 'е').replace(/\s+/g, ' ');

export const isSamePattern = (a: string, b: string) =>
  normalizePatternKey(a) === normalizePatternKey(b);

/** Why it can't be a stop word; null when it can. */
export function patternValid(pattern: string): string | null {
  const letters = pattern.match(/[\p{L}\p{N}]/gu)?.length ?? 0;
  const stars = pattern.match(/\*+/g)?.length ?? 0;
  if (/[,\n\r\t]/.test(pattern)) return 'Без запятых и переносов';
  if (letters === 0) return 'В шаблоне нужны буквы';
  if (stars > PATTERN_STARS_MAX) return 'Не больше двух звёздочек';
  if (stars > 0 && letters < 3) return 'Со звёздочкой — не меньше трёх букв';
  return null;
}

/** Adds what was typed or pasted to the stop words. */
export function addPatterns(rules: readonly StopWordRule[], text: string) {
  const keys = new Set(rules.map(({ pattern }) => normalizePatternKey(pattern)));
  const room = STOP_WORDS_MAX - rules.length;
  const { added, ...outcome } = addPieces(text, keys, room, (piece) => {
    const pattern = cutText(piece, STOP_WORD_MAX_LEN).trim();
    const reason = patternValid(pattern);
    return reason === null ? { value: pattern, key: normalizePatternKey(pattern) } : { reason };
  });
  return { rules: [...rules, ...added.map((pattern) => ({ pattern, action: null }))], ...outcome };
}

/** Adds typed or pasted sites to those whose links are allowed. */
export function addDomains(domains: readonly string[], text: string) {
  const room = ALLOWED_DOMAINS_MAX - domains.length;
  const { added, ...outcome } = addPieces(text, new Set(domains), room, (piece) => {
    const host = normalizeDomain(piece);
    return host === null ? { reason: domainReason(piece) } : { value: host, key: host };
  });
  return { domains: [...domains, ...added], ...outcome };
}

type Read = { value: string; key: string } | { reason: string };

/** `keys` are those of the existing entries, of which two may share one. `room` is for how many more there is space. */
function addPieces(text: string, keys: Set<string>, room: number, read: (piece: string) => Read) {
  const pieces = splitWordsInput(text);
  const added: string[] = [];
  const outcome: Added = { duplicates: 0, overflow: false, invalid: [], left: [] };
  for (const [index, piece] of pieces.entries()) {
    const found = read(piece);
    if ('reason' in found) {
      outcome.invalid.push({ value: piece, reason: found.reason });
      outcome.left.push(piece);
    } else if (keys.has(found.key)) {
      outcome.duplicates += 1;
    } else if (added.length >= room) {
      outcome.overflow = true;
      outcome.left.push(...pieces.slice(index));
      break;
    } else {
      keys.add(found.key);
      added.push(found.value);
    }
  }
  return { added, ...outcome };
}

/** The host of a typed site; null when it can't be allowed. */
function normalizeDomain(text: string): string | null {
  const host = parseHost(text);
  return host !== null && VK_HOSTS.includes(host) ? null : host;
}

/** Why a typed site can't be allowed. */
const domainReason = (text: string) =>
  parseHost(text) === null ? `Непохоже на адрес сайта: ${text.trim()}` : VK_DOMAIN_REASON;

/** The host of a typed address; null when it is none. */
function parseHost(text: string): string | null {
  const address = text
    .trim()
    .toLowerCase()
    .replace(/^[a-z]+:\/\//, '')
    .replace(/[/?#].*$/s, '');
  const host = address
    .slice(address.lastIndexOf('@') + 1)
    .replace(/:.*$/s, '')
    .replace(/^www\./, '')
    .replace(/^\.+|\.+$/g, '');
  const isHost =
    host.length <= DOMAIN_MAX_LEN && host.includes('.') && /^[a-z\d.а-яё-]+$/.test(host);
  return isHost ? host : null;
}
