import { createMailbox } from '@/core/events/createMailbox';
import type { VkKeyMatch } from './vkKeys';

/** A key shared from another app, for the step that connects a community. */
const sharedKeys = createMailbox<VkKeyMatch>();

export const pushSharedKey = sharedKeys.put;
export const takeSharedKey = sharedKeys.take;
/** Hands over a key that waits already, too. */
export const onSharedKey = sharedKeys.listen;
