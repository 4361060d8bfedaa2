import type { SharedContentItem } from '@/platform/sharedContent';
import { findVkKey, type VkKeyMatch } from './vkKeys';

type SharedTextRoute =
  { kind: 'manual_key' | 'legacy_user_key' | 'draft' } | { kind: 'key'; match: VkKeyMatch };

const KEY_MENTION = /vk1\.a\.|access_token(_\d+)?=/i;
const KEY_URL = /access_token(_\d+)?=/i;

/** Decides where a text shared from another app belongs: into a new post, or, if it holds a VK key, into the set-up. */
export function routeSharedText(text: string): SharedTextRoute {
  if (!KEY_MENTION.test(text)) return { kind: 'draft' };
  const match = findVkKey(text);
  if (!match || match.partial || !KEY_URL.test(text)) return { kind: 'manual_key' };
  return match.kind === 'user' ? { kind: 'legacy_user_key' } : { kind: 'key', match };
}

export const joinSharedTexts = (items: SharedContentItem[]): string =>
  items.flatMap(({ text, weblink }) => text || weblink || []).join('\n');
