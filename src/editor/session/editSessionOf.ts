import { captureAccountSession } from '@/core/session/accountSession';
import type { WorkPlace } from '@/post/unsaved/unsavedWork';
import type { GarageItem } from '@/records/posts/garage';
import { createEditSession, type EditSession } from './createEditSession';

const leaving = new Map<string, EditSession>();

/**
 * The session for an editor that opens. A post left while its changes were still on their way goes on
 * in the same session: a second one would name a revision that the first is about to raise.
 */
export function editSessionOf(garage: string, item: GarageItem, place: WorkPlace): EditSession {
  const left = leaving.get(keyOf(garage, item));
  if (left) return left;
  const session = createEditSession(item, place);
  void session.restore();
  return session;
}

/** For an editor that closes. */
export function leaveEditSession(garage: string, session: EditSession): void {
  if (session.isIdle()) return;
  const key = keyOf(garage, session.getItem());
  leaving.set(key, session);
  void session.untilIdle().then(() => {
    if (leaving.get(key) === session) leaving.delete(key);
  });
}

function keyOf(garage: string, { id }: GarageItem): string {
  const account = captureAccountSession();
  return JSON.stringify([account.id, account.generation, garage, id]);
}
