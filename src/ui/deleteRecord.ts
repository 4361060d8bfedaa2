import { api } from '@/core/api/api';
import { runRepeatable, verifyDeletion } from '@/core/api/writeOutcome';
import { confirmDeletion } from './confirmDeletion';

/**
 * Deletes a record that other devices change too: asks if it is no longer as the user has `seen` it, and finds out what
 * became of a request without a reply. `find` resolves with its content by now, undefined when it is gone.
 */
export const deleteRecord = <Content>(
  path: string,
  what: string,
  seen: Content,
  find: () => Promise<Content | undefined>,
): Promise<unknown> =>
  runRepeatable(`delete ${path}`, async () => {
    await confirmDeletion(what, seen, find);
    return verifyDeletion(api.delete(path), async () => (await find()) === undefined);
  });
