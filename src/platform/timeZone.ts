/** The device's IANA time-zone name, if it tells one. */
export function getDeviceTimezone(): string | undefined {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone?.trim() || undefined;
  } catch {
    return undefined;
  }
}
