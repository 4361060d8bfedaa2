/** The device's time zone, such as "Europe/Moscow"; undefined when the system doesn't tell it. */
export function getDeviceTimezone(): string | undefined {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone?.trim() || undefined;
  } catch {
    return undefined;
  }
}

/** Some zones have two names, such as "Europe/Kiev" and "Europe/Kyiv". */
export function isSameTimezone(one: string, other: string): boolean {
  const getName = (timeZone: string) =>
    new Intl.DateTimeFormat('en', { timeZone }).resolvedOptions().timeZone;
  try {
    return one === other || getName(one) === getName(other);
  } catch {
    return false;
  }
}
