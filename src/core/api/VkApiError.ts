/** VK rejected a call; `code` is VK's own error code. */
export class VkApiError extends Error {
  override name = 'VkApiError';

  constructor(
    readonly code: number,
    message: string,
    /** For example "wall.get". */
    readonly method = '',
  ) {
    super(message);
  }
}
