/** The device's time zone, such as "Europe/Moscow"; undefined when the system doesn't tell it. */
export function getDeviceTimezone(): string | undefined {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone?.trim() || undefined;
  } catch {
    return undefined;
  }
}
