import { mayHaveReachedVk } from './mayHaveReachedVk';

/** "Unknown error occurred", "Internal server error" and "Runtime error occurred during script invocation". */
const UNSURE_CODES = [1, 10, 13];
/** "User authorization failed" and "Group authorization failed". */
const BAD_KEY_CODES = [5, 27];

/** A method of VK that changes nothing, such as "wall.get". */
export const isVkRead = (method: string) => /\.(get|search|is|resolve)/.test(method);

/** VK answered a call with an error; `code` is VK's own error code. */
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

  /** VK has failed instead of rejecting the call: the outcome is unknown, and a retry may succeed. */
  get isUnsure(): boolean {
    return UNSURE_CODES.includes(this.code) || mayHaveReachedVk(this.message);
  }

  /** Only another key helps. */
  get isKeyRefused(): boolean {
    return BAD_KEY_CODES.includes(this.code);
  }
}
