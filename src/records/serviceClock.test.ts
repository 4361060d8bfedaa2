import { serviceNow, syncServiceClock } from './serviceClock';

/** A reply whose `Date` the service has written `halfway` between the request and the reply. */
function reply(serviceAhead: number, roundTrip: number) {
  const sentAt = Date.now() - roundTrip;
  const written = sentAt + roundTrip / 2 + serviceAhead;
  syncServiceClock(new Date(written).toUTCString(), sentAt);
}
const readOffset = () => serviceNow() - Date.now();

test('the service’s time is found by its replies, a slow one spoils nothing, and it is never ahead', () => {
  jest.useFakeTimers();
  reply(0, 200);
  expect(readOffset()).toBe(0);
  const ahead = -600_000;
  reply(ahead, 8000);
  reply(ahead, 200);
  reply(ahead, 30_000);
  expect(readOffset()).toBeLessThanOrEqual(ahead);
  expect(readOffset()).toBeGreaterThan(ahead - 1300);
  // The phone's clock was corrected.
  reply(0, 200);
  expect(Math.abs(readOffset())).toBeLessThan(1300);
});
