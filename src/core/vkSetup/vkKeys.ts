/** A VK access key found in a text. */
export type VkKeyMatch = {
  key: string;
  kind: 'community' | 'user';
  /** A community key's community. */
  groupId?: string;
  /** The key may have been cut off when it was copied. */
  partial: boolean;
};

export type SharedTextRoute =
  { kind: 'manual_key' | 'legacy_user_key' | 'draft' } | { kind: 'key'; match: VkKeyMatch };

/** Every access key of VK begins so. */
export const VK_KEY_PREFIX = 'vk1.a.';

const KEY = /vk1\.a\.[\w.-]{40,}/;
const PARAMETER = /access_token(?:_(\d+))?=$/;
const MENTION = /vk1\.a\.|access_token(_\d+)?=/i;
const ADDRESS = /access_token(_\d+)?=/i;

export function findVkKey(text: string): VkKeyMatch | undefined {
  const found = KEY.exec(text);
  if (!found) return undefined;
  const [key] = found;
  const parameter = PARAMETER.exec(text.slice(0, found.index));
  const groupId = parameter?.[1];
  const isWhole = text.startsWith('&expires_in', found.index + key.length);
  return {
    key,
    kind: groupId ? 'community' : 'user',
    groupId,
    partial: parameter !== null && !isWhole,
  };
}

/** What belongs into a key field when this was typed or pasted: of a whole address only the key. */
export function normalizeKeyInput(text: string): string {
  const match = findVkKey(text);
  return match && !match.partial ? match.key : text;
}

/** Tells what a text shared from another app is for. */
export function routeSharedText(text: string): SharedTextRoute {
  if (!MENTION.test(text)) return { kind: 'draft' };
  const match = findVkKey(text);
  if (!match || match.partial || !ADDRESS.test(text)) return { kind: 'manual_key' };
  return match.kind === 'user' ? { kind: 'legacy_user_key' } : { kind: 'key', match };
}
