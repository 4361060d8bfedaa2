import { createEvent } from '@/core/events/createEvent';

/** A post that came from this address has left the composer: for the garage or for VK. */
export const sourceUsed = createEvent<[address: string]>();
