/** A browser notices a new time zone by itself. */
export function restartInNewTimeZone() {}
