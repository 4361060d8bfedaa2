import { createBus } from '@/core/events/createBus';

/** A post that came from this address has left the composer: for the garage or for VK. */
export const sourceUsed = createBus<[address: string]>();
