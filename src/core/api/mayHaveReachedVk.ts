/**
 * True for an error text of the service that means: VK has received the request and may have acted, but didn't
 * reply. After "Connection refused" and "ConnectTimeout" nothing was sent.
 */
export const mayHaveReachedVk = (reason: unknown): boolean =>
  typeof reason === 'string' &&
  /Read timed out|ReadTimeout|Connection aborted|Connection reset/.test(reason) &&
  !/Connection refused|ConnectTimeout|NewConnectionError/.test(reason);
