import { VK_KEY_PREFIX } from '@/core/vkSetup/vkKeys';

/** All that a screen may show of a key. */
export const maskKey = (key: string) => `${VK_KEY_PREFIX}…${key.slice(-4)}`;
