import { captureAccountSession } from '@/core/session/accountSession';
import type { DraftStore } from '@/drafts/unsavedWork';
import type { GarageItem } from '@/records/posts/garage';
import { createEditSession, type EditSession } from './createEditSession';

const inUse = new Map<string, EditSession>();

/**
 * The session for an editor that opens. A post that another tab shows too, or that was left while its
 * changes were still on their way, goes on in the same session: a second one would save an older text
 * over that of the first, or name a revision that the first is about to raise.
 */
export function acquireEditSession(
  garage: string,
  item: GarageItem,
  place: DraftStore,
): EditSession {
  const known = inUse.get(keyOf(garage, item.id));
  if (known) return known;
  const session = createEditSession(item, place);
  void session.restore();
  return session;
}

/** An editor in another tab holds changes of the post that are not saved. */
export const hasUnsavedEdits = (garage: string, id: string): boolean =>
  inUse.get(keyOf(garage, id))?.isUnsaved() ?? false;

/** For an editor that has opened; returns what is to be done once it has closed. */
export function retainEditSession(garage: string, session: EditSession): () => void {
  const key = keyOf(garage, session.getItem().id);
  inUse.set(key, session);
  const forget = () => {
    if (!session.isOpen() && inUse.get(key) === session) inUse.delete(key);
  };
  return () => {
    if (session.isIdle()) forget();
    else void session.untilIdle().then(forget);
  };
}

function keyOf(garage: string, id: string): string {
  const account = captureAccountSession();
  return JSON.stringify([account.id, account.generation, garage, id]);
}
