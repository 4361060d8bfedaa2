import { captureAccountSession } from '@/core/session/accountSession';
import { type DraftStore, readDraft } from '@/drafts/draftStore';
import type { GarageItem } from '@/records/posts/garage';
import { createEditSession, type EditSession } from './createEditSession';

const inUse = new Map<string, EditSession>();

/**
 * The session for an editor that opens. If the post is open in another tab, or its changes are still being
 * sent, that session is reused: a second one would overwrite the newer text of the first, or name a
 * revision that the first is about to raise.
 */
export function acquireEditSession(
  garage: string,
  item: GarageItem,
  draftStore: DraftStore,
): EditSession {
  const known = inUse.get(toSessionKey(garage, item.id));
  if (known) return known;
  const session = createEditSession(item, draftStore);
  void session.restore();
  return session;
}

/** Whether a post has unsaved edits: in an editor on another tab, or on the device since the app was closed. */
export const hasUnsavedEdits = async (
  garage: string,
  drafts: DraftStore,
  id: string,
): Promise<boolean> => {
  if (inUse.get(toSessionKey(garage, id))?.isUnsaved()) return true;
  const kept = await readDraft(drafts, id);
  return kept !== undefined && !kept.isCleared;
};

/**
 * Keeps the session available to other editors of the post. Call the returned function when this editor
 * closes: the session is released once all its changes are sent.
 */
export function retainEditSession(garage: string, session: EditSession): () => void {
  const key = toSessionKey(garage, session.getItem().id);
  inUse.set(key, session);
  const release = () => {
    if (!session.isOpen() && inUse.get(key) === session) inUse.delete(key);
  };
  return () => {
    if (session.isIdle()) release();
    else void session.untilIdle().then(release);
  };
}

function toSessionKey(garage: string, id: string): string {
  const account = captureAccountSession();
  return JSON.stringify([account.id, account.generation, garage, id]);
}
