// Kept apart from the schemas, so that the app's start doesn't load zod, which takes a tenth of it.

/** "vk_managed": VK itself will publish it as a postponed post. */
export const GARAGE_STATUSES = [
  'pending',
  'queued',
  'scheduled',
  'sent',
  'failed',
  'vk_managed',
  'deleted_from_vk',
] as const;

/**
 * False for a status of a newer service. Such a post may be out already: it can be read and edited, but it gets no time,
 * isn't sent, and isn't deleted together with others.
 */
export const hasKnownStatus = ({ status }: { status: string }) =>
  (GARAGE_STATUSES as readonly string[]).includes(status);
