import { createMailbox } from '@/core/events/createMailbox';
import type { VkKeyMatch } from './vkKeys';

/** A key shared from another app, for the step that connects a community. */
const sharedKeys = createMailbox<VkKeyMatch>();

export const pushSharedKey = sharedKeys.put;
export const takeSharedKey = sharedKeys.take;
/** Hands over the key that waits too. */
export const onSharedKey = sharedKeys.listen;
