/** A VK URL that the bot may send. */
export const VK_LINK_RE = /^https:\/\/(?:m\.)?vk\.(?:com|ru)\//;

/** The URL of a VK discussion. */
export const TOPIC_LINK_RE = /^https:\/\/(?:m\.)?vk\.(?:com|ru)\/topic-\d+_\d+/;

export const BOT_VK_LINK_ERROR = 'Ссылка должна вести на vk.com или vk.ru';
export const BOT_TOPIC_LINK_ERROR =
  'Для ветки «В обсуждение» нужна ссылка на тему (vk.com/topic-…)';

/** Adds "https://" to a typed VK address; null for an empty one. */
export function normalizeVkLink(link: string | null): string | null {
  const typed = link?.trim() ?? '';
  if (!typed) return null;
  const absolute = /^https?:\/\//i.test(typed) ? typed : `https://${typed}`;
  return absolute.replace(/^http:\/\//i, 'https://');
}

export function collapseLabel(label: string): string {
  return label.replace(/\s+/g, ' ').trim();
}
