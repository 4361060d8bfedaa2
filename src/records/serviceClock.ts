// The phone's clock can be minutes off. Every moment that is sent to the service, or compared with one of its
// times, is reckoned by the service's own clock.

/** Milliseconds that the phone's clock is behind the service's. */
let offset = 0;

/** The current time by the service's clock. */
export const serviceNow = (): number => toServiceTime(Date.now());

/** The same moment by the service's clock, for a time that the phone has noted. */
export const toServiceTime = (phoneTime: number): number => phoneTime + offset;

/**
 * Learns from the `Date` header of a reply. The service has written it between the request and the reply, in full
 * seconds, so an offset that fits in between stays as it is.
 */
export function syncServiceClock(dateHeader: unknown, sentAt: number, repliedAt = Date.now()) {
  const date = Date.parse(String(dateHeader));
  if (Number.isNaN(date)) return;
  const [least, most] = [date - repliedAt, date + 1000 - sentAt];
  // A little late is better than early: a post for nine o'clock must not go out at 8:59.
  if (offset < least || offset > most) offset = least;
}
