/** Thrown by a text tool that can't run. The message is shown to the user. */
export class ScriptError extends Error {
  override name = 'ScriptError';
}
