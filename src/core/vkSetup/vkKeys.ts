/** A VK access key found in a text. */
export type VkKeyMatch = {
  key: string;
  kind: 'community' | 'user';
  /** A community key's community. */
  groupId?: string;
  /** The key may have been cut off when it was copied. */
  partial: boolean;
};

/** Every access key of VK begins so. */
export const VK_KEY_PREFIX = 'vk1.a.';

const KEY = /vk1\.a\.[\w.-]{40,}/;
const PARAMETER = /access_token(?:_(\d+))?=$/;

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

/** For key fields: reduces a pasted URL to the key in it. */
export function normalizeKeyInput(text: string): string {
  const match = findVkKey(text);
  return match && !match.partial ? match.key : text;
}
