/*
 * Runs the user's find-and-replace pairs one after another, each on the result of the one before,
 * and skips pairs with nothing to find.
 */
import { ScriptError } from './ScriptError';

export type Replacement = { find: string; replace?: string };

// Fifty replacements such as "а" → "аа" would otherwise use up the phone's memory.
const LONGEST_RESULT = 1_000_000;

export function applyReplacements(text: string, pairs: Replacement[] | null | undefined): string {
  let result = text;
  for (const { find, replace = '' } of pairs ?? []) {
    if (!find) continue;
    const pieces = result.split(find);
    // Known before joining, so an oversized string is never built: 600,000 matches of "а" → "аа"
    // add 600,000 characters.
    const growth = (pieces.length - 1) * (replace.length - find.length);
    if (result.length + growth > LONGEST_RESULT) {
      throw new ScriptError('Пары замены делают текст слишком длинным: проверьте их в настройках');
    }
    result = pieces.join(replace);
  }
  return result;
}
