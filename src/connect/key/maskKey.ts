import { VK_KEY_PREFIX } from '@/core/vkSetup/vkKeys';

/** The only part of a key that a screen may show. */
export const maskKey = (key: string) => `${VK_KEY_PREFIX}…${key.slice(-4)}`;
