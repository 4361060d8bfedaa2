import { CanceledError, isCancel } from 'axios';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { getDraftKey, isDraftKey } from '@/core/session/draftKeys';
import { deleteStoredFile, getStoredFileIds } from '@/platform/files/storedFile';
import {
  deleteDeviceItem,
  getDeviceItem,
  getDeviceKeys,
  setDeviceItem,
} from '@/platform/store/deviceStore';
import { runSerially } from '@/platform/store/runSerially';
import type { DraftKind } from './draftKinds';
import { getFileIds, type UnfinishedMedia } from './media/unfinishedMedia';

/** Something unsaved: a new record, or edits of an existing one. */
export type StoredDraft = {
  /** An id of its own for a new record, otherwise the id of the edited one. */
  id: string;
  /** The files of these uploads are deleted once no draft refers to them. */
  media: UnfinishedMedia;
  /** The media of the first comment that the community writes under the post. */
  commentMedia?: UnfinishedMedia;
};

/**
 * Where the drafts of one kind are stored. `isCurrent` turns false when the user has lost access, for example by a
 * sign-out: then nothing is read or written any more.
 */
export type DraftStore = { key: string; isCurrent: () => boolean };

type Drafts = readonly StoredDraft[];

/** The drafts of one kind of the signed-in account. */
export function accountDraftStore(kind: DraftKind): DraftStore {
  const owner = captureAccountSession();
  return { key: getDraftKey(kind), isCurrent: () => isAccountSessionCurrent(owner) };
}

function assertCurrent({ isCurrent }: DraftStore) {
  if (!isCurrent()) throw new CanceledError('The drafts belong to another account');
}

/** All drafts of a store, the newest last; none when they can't be read. */
export function readDrafts(store: DraftStore): Promise<StoredDraft[]> {
  return runSerially(store.key, async () => {
    assertCurrent(store);
    const drafts = await read(store);
    assertCurrent(store);
    return drafts;
  }).catch((error) => {
    warn('not read', error);
    return [];
  });
}

export const storeDraft = (store: DraftStore, draft: StoredDraft) =>
  change(store, (drafts) => [...without(drafts, draft.id), draft]);

export const deleteDraft = (store: DraftStore, id: string) =>
  change(store, (drafts) => without(drafts, id));

/** Replaces a draft by that of another editor in one step, so that files used by both stay. */
export const replaceDraft = (store: DraftStore, id: string, next: StoredDraft) =>
  change(store, (drafts) => [...without(without(drafts, id), next.id), next]);

export const deleteAllDrafts = (key: string) => change({ key, isCurrent: () => true }, () => []);

/**
 * Deletes all drafts of these stores, and every stored file that no other draft refers to, also files that were left
 * behind when the app was killed.
 */
export async function purgeDrafts(keys: readonly string[]): Promise<void> {
  // Listed first, so that files which the next account picks meanwhile stay.
  const files = await getStoredFileIds();
  await Promise.all(keys.map(deleteAllDrafts));
  const left = await Promise.all(
    (await getDeviceKeys()).filter(isDraftKey).map((key) => read({ key })),
  );
  const needed = collectFileIds(left.flat());
  await Promise.all(files.filter((id) => !needed.includes(id)).map(deleteStoredFile));
}

const without = (drafts: Drafts, id: string) => drafts.filter((draft) => draft.id !== id);

/** Changes the drafts of a store in one write, and then deletes the files that no draft refers to any more. */
async function change(store: DraftStore, next: (drafts: Drafts) => Drafts): Promise<void> {
  try {
    await runSerially(store.key, async () => {
      assertCurrent(store);
      const before = await read(store);
      assertCurrent(store);
      const after = next(before);
      if (after.length > 0) await setDeviceItem(store.key, JSON.stringify(after));
      else await deleteDeviceItem(store.key);
      const needed = collectFileIds(after);
      const left = collectFileIds(before).filter((id) => !needed.includes(id));
      await Promise.all(left.map(deleteStoredFile));
    });
  } catch (error) {
    warn('not stored', error);
  }
}

const collectFileIds = (drafts: Drafts) =>
  drafts.flatMap(({ media, commentMedia }) => [
    ...getFileIds(media),
    ...(commentMedia ? getFileIds(commentMedia) : []),
  ]);

/** Leaves out damaged drafts. */
async function read({ key }: Pick<DraftStore, 'key'>): Promise<StoredDraft[]> {
  const stored = await getDeviceItem(key);
  try {
    const drafts: unknown = JSON.parse(stored ?? '[]');
    if (!Array.isArray(drafts)) return [];
    return drafts.flatMap((draft) =>
      typeof draft?.id === 'string' && Array.isArray(draft.media?.uploads) ? draft : [],
    );
  } catch {
    return [];
  }
}

function warn(what: string, error: unknown) {
  if (isCancel(error)) return;
  console.warn(`Draft ${what}:`, (error as Error | undefined)?.message);
}
