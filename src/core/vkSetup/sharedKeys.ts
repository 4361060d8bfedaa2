import { createStickyEvent } from '@/core/events/createStickyEvent';
import type { VkKeyMatch } from './vkKeys';

/** A key shared from another app, for the step that connects a community. */
const sharedKeys = createStickyEvent<VkKeyMatch>();

export const pushSharedKey = sharedKeys.put;
export const takeSharedKey = sharedKeys.take;
/** Hands over a key that waits already, too. */
export const onSharedKey = sharedKeys.listen;
