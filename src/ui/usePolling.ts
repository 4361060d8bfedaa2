import { useIsInFront } from './layout/BackHandlerScope';

const SECOND_MS = 1000;
const MINUTE_MS = 60_000;

/** Everything that is fetched again by itself while it is on screen, and how often. */
const intervals = {
  /** The count on the app's tab. */
  unreadMessages: MINUTE_MS,
  conversations: MINUTE_MS,
  recentComments: MINUTE_MS,
  /** A community's page at VK. */
  community: MINUTE_MS,
  lastPost: MINUTE_MS,
  /** The user's orders in the parser store, with their count on the settings' tab. */
  orders: 30 * SECOND_MS,
  staffOrders: 20 * SECOND_MS,
  orderChat: 7 * SECOND_MS,
  /** An open page of a team. */
  team: 10 * SECOND_MS,
  /** The teams whose garages can be chosen in the garage. */
  teamGarages: MINUTE_MS,
  /** Invitations on pages about something else. */
  teamInvitations: MINUTE_MS,
};

/**
 * Options for a query that follows what others do. While its screen is hidden, behind a tab or an overlay, it rests;
 * when the screen is back, it is fetched if it is stale by then.
 */
export const usePolling = (what: keyof typeof intervals) => ({
  refetchInterval: intervals[what],
  subscribed: useIsInFront(),
});
