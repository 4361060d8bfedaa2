const HOUR = 3600;
const [FIRST_HOUR, HOURS] = [8, 14];

/**
 * When something happened so long ago, in VK's seconds. Only the time between 8 and 22 hours counts, when people
 * write, so a whole day earlier it was the same hour.
 */
export function daytime(minutesAgo: number) {
  const now = Date.now() / 1000;
  const midnight = new Date().setHours(0, 0, 0, 0) / 1000;
  const today = Math.min(HOURS, Math.max(0, (now - midnight) / HOUR - FIRST_HOUR));
  const hours = today - (minutesAgo / 60) * (HOURS / 24);
  const days = Math.ceil(hours / HOURS) - 1;
  const date = new Date(midnight * 1000);
  date.setDate(date.getDate() + days);
  return Math.floor(date.getTime() / 1000 + (FIRST_HOUR + hours - days * HOURS) * HOUR);
}

/** The same for records of the service. */
export const hoursBefore = (hours: number) => new Date(daytime(hours * 60) * 1000).toISOString();
