import { createEvent } from '@/core/events/createEvent';
import type { Community } from './LinkSlot';

/** Fired when the user chooses another community above the links. */
export const homeCommunityChosen = createEvent<[Community]>();
