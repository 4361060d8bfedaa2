import { CanceledError } from 'axios';
import { isDeepEqual } from '../isDeepEqual';
import { askUntilAnswered } from './writeOutcome';

/**
 * Right before a write that replaces or deletes what others may change too: looks again whether it is still as the
 * user has `seen` it, and asks him if not. Resolves with the newest version; a "no" cancels the write, which
 * `tellError` ignores.
 */
export async function confirmUnchanged<Version>(
  seen: Version,
  load: () => Promise<Version>,
  ask: (now: Version) => Promise<boolean>,
): Promise<Version> {
  for (let known = seen; ; ) {
    const now = await askUntilAnswered(load);
    if (isDeepEqual(now, known)) return now;
    if (!(await ask(now))) throw new CanceledError('Changed meanwhile');
    // It can change once more while the question is open.
    known = now;
  }
}
