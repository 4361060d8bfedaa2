/** A text tool can't run; the message is a whole sentence for the user. */
export class ScriptError extends Error {
  override name = 'ScriptError';
}
