import { createEvent } from '@/core/events/createEvent';
import type { Community } from './LinkSlot';

/** Fired when the user chooses another community on the home tab: the links that wait there go along. */
export const homeCommunityChosen = createEvent<[Community]>();
