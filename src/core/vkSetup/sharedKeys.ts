import { createStickyEvent } from '@/core/events/createStickyEvent';
import type { VkKeyMatch } from './vkKeys';

/** A community key shared from another app, for the connection wizard. */
const sharedKeys = createStickyEvent<VkKeyMatch>();

export const pushSharedKey = sharedKeys.put;
export const takeSharedKey = sharedKeys.take;
export const onSharedKey = sharedKeys.listen;
