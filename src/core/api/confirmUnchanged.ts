import { CanceledError } from 'axios';
import { isDeepEqual } from '../isDeepEqual';
import { askUntilAnswered } from './writeOutcome';

/**
 * Right before a write that replaces or deletes what others may change too: looks again, and asks the user unless it
 * is still as he has seen it. Resolves with the newest version; a "no" cancels the write, which `tellError` ignores.
 */
export async function confirmUnchanged<Version>(
  load: () => Promise<Version>,
  isSeen: (now: Version) => boolean,
  ask: (now: Version) => Promise<boolean>,
): Promise<Version> {
  // It can change once more while the question is open.
  for (let agreed: { to?: Version } = {}; ; ) {
    const now = await askUntilAnswered(load);
    if (isSeen(now) || ('to' in agreed && isDeepEqual(now, agreed.to))) return now;
    if (!(await ask(now))) throw new CanceledError('Changed meanwhile');
    agreed = { to: now };
  }
}
