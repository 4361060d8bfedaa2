import { CanceledError, isCancel } from 'axios';
import { getSessionCache } from '@/core/cache/sessionCache';
import { findCommunity } from '@/core/community/communityIds';
import { logFailure } from '@/core/errors/localLog';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { getDraftKey, isDraftKey } from '@/core/session/draftKeys';
import { SETTINGS_KEY } from '@/core/settings/storedSettings';
import { deleteStoredFile, getStoredFileIds } from '@/platform/files/storedFile';
import {
  deleteDeviceItem,
  getDeviceItem,
  getDeviceKeys,
  setDeviceItem,
} from '@/platform/store/deviceStore';
import { runSerially } from '@/platform/store/runSerially';
import { deleteSecureItem, getSecureItem, setSecureItem } from '@/platform/store/secureStore';
import { communityName } from '@/records/settings/communityName';
import type { Settings } from '@/records/settings/settings';
import { communityKinds, type DraftKind, secretKinds } from './draftKinds';
import { getFileIds, type UnfinishedMedia } from './media/unfinishedMedia';

/** Something unsaved: a new record, or edits of an existing one. */
export type StoredDraft = {
  /** An id of its own for a new record, otherwise the id of the edited one. */
  id: string;
  /** The files of these uploads are deleted once no draft refers to them. */
  media: UnfinishedMedia;
  /** The media of the first comment that the community writes under the post. */
  commentMedia?: UnfinishedMedia;
  /**
   * The communities that it belongs to, for the question before a sign-out: a disconnected one shows it nowhere until it
   * is connected again.
   */
  groupNames?: string[];
  /** Nothing is unsaved, but what was cleared can still be brought back. */
  isCleared?: boolean;
};

/**
 * Where the drafts of one kind are stored, each under a key of its own that begins with `key`: Android can't read a
 * value above 2 MB again, so they must not share one. `isCurrent` turns false when the user has lost access, for example by a
 * sign-out: then nothing is read or written any more.
 */
export type DraftStore = {
  key: string;
  isCurrent: () => boolean;
  /** The drafts are encrypted. */
  isSecret?: boolean;
  /** See `communityKinds`. */
  isOfCommunity?: boolean;
};

/** Appended to the id of a second draft of the same record, so no id may end with it. */
export const SECOND = '+';

/** The id of the record that a draft belongs to. */
export const toRecordId = (draftId: string): string => draftId.replace(/\++$/, '');

type Store = Pick<DraftStore, 'key'>;

/** The drafts of one kind of the signed-in account. */
export function accountDraftStore(kind: DraftKind): DraftStore {
  const owner = captureAccountSession();
  return {
    key: getDraftKey(kind),
    isCurrent: () => isAccountSessionCurrent(owner),
    isSecret: secretKinds.includes(kind),
    isOfCommunity: communityKinds.includes(kind),
  };
}

function assertCurrent({ isCurrent }: DraftStore) {
  if (!isCurrent()) throw new CanceledError('The drafts belong to another account');
}

/** All drafts of a store, the newest last; none when they can't be read. */
export function readDrafts(store: DraftStore): Promise<StoredDraft[]> {
  return inOrder(store, async () => {
    assertCurrent(store);
    const drafts = await readAll(store);
    assertCurrent(store);
    return drafts;
  }).catch((error) => {
    warn('not read', error);
    return [];
  });
}

export const readDraft = async (store: DraftStore, id: string): Promise<StoredDraft | undefined> =>
  (await readDrafts(store)).find((draft) => draft.id === id);

export const readDraftAt = async (storageKey: string): Promise<StoredDraft | undefined> =>
  (await read(storageKey))?.draft;

export const storeDraft = (store: DraftStore, draft: StoredDraft) =>
  replaceDraft(store, draft.id, draft);

export const deleteDraft = (store: DraftStore, id: string) => replaceDraft(store, id, undefined);

/** Like `putDraft`, for those who can't try again: a failure is only logged. */
export const replaceDraft = (store: DraftStore, id: string, next: StoredDraft | undefined) =>
  putDraft(store, id, next).catch((error) => warn('not stored', error));

/**
 * Replaces a draft by that of another editor, or deletes it, and deletes the files that no draft of the store refers to
 * any more. Files that both use stay. Throws when it has failed, as on a full phone.
 */
export const putDraft = (
  store: DraftStore,
  id: string,
  next: StoredDraft | undefined,
): Promise<void> =>
  inOrder(store, async () => {
    assertCurrent(store);
    const before = await readAll(store);
    assertCurrent(store);
    const groupNames = before.find((draft) => draft.id === id)?.groupNames;
    if (next) await write(store, { groupNames, ...next });
    if (next?.id !== id) await remove(store, id);
    const others = before.filter((draft) => draft.id !== id && draft.id !== next?.id);
    const needed = collectFileIds(next ? [...others, next] : others);
    const left = collectFileIds(before).filter((file) => !needed.includes(file));
    await Promise.all(left.map(deleteStoredFile));
  });

/** Takes drafts, with their files, to another store, where `adapt` fits them in. It returns nothing for those that stay. */
export const moveDrafts = (
  from: DraftStore,
  to: DraftStore,
  adapt: (draft: StoredDraft) => StoredDraft | undefined,
): Promise<void> =>
  inOrder(from, async () => {
    for (const draft of await readAll(from)) {
      const adapted = adapt(draft);
      if (!adapted) continue;
      assertCurrent(from);
      assertCurrent(to);
      await write(to, adapted);
      await remove(from, draft.id);
    }
  }).catch((error) => warn('not moved', error));

/** Also deletes them when the store isn't current any more. */
export const deleteAllDrafts = (store: Store): Promise<void> =>
  inOrder(store, async () => {
    const drafts = await readAll(store);
    await Promise.all((await findKeys(store)).map(deleteDeviceItem));
    await Promise.all(collectFileIds(drafts).map(deleteStoredFile));
  }).catch((error) => warn('not deleted', error));

/**
 * Deletes every stored file that no draft refers to except those under `keys`, which are about to be deleted. These
 * are also files that were left behind when the app was killed.
 */
export async function deleteFilesOfDrafts(keys: readonly string[]): Promise<void> {
  // Listed first, so that files which the next account picks meanwhile stay.
  const files = await getStoredFileIds();
  const others = (await getDeviceKeys()).filter((key) => isDraftKey(key) && !keys.includes(key));
  const left = (await Promise.all(others.map(read))).flatMap((stored) => stored?.draft ?? []);
  const needed = collectFileIds(left);
  await Promise.all(files.filter((id) => !needed.includes(id)).map(deleteStoredFile));
}

const collectFileIds = (drafts: readonly StoredDraft[]) =>
  drafts.flatMap(({ media, commentMedia }) => [
    ...getFileIds(media),
    ...(commentMedia ? getFileIds(commentMedia) : []),
  ]);

// A queue of its own, because the secure store uses the key itself for its queue.
const inOrder = <T>({ key }: Store, steps: () => Promise<T>) => runSerially(`${key} drafts`, steps);

/** An empty id is that of the only draft of its kind. */
const toKey = ({ key }: Store, id: string) => (id ? `${key}/${id}` : key);

const findKeys = async (store: Store) =>
  (await getDeviceKeys()).filter((key) => key === store.key || key.startsWith(`${store.key}/`));

async function readAll(store: Store): Promise<StoredDraft[]> {
  const stored = await Promise.all((await findKeys(store)).map(read));
  return stored
    .flatMap((each) => each ?? [])
    .sort((one, other) => one.number - other.number)
    .map(({ draft }) => draft);
}

/** Undefined for a missing or damaged draft, which must not stand in the way of the others. */
async function read(key: string): Promise<Numbered | undefined> {
  try {
    const plain = await getDeviceItem(key);
    const text = plain === SECRET ? await getSecureItem(key) : plain;
    if (!text) return undefined;
    const { number, draft } = JSON.parse(text);
    const isValid = typeof draft?.id === 'string' && Array.isArray(draft.media?.uploads);
    return isValid ? { number, draft } : undefined;
  } catch (error) {
    warn('not read', error);
    return undefined;
  }
}

/** A higher number was stored later. */
type Numbered = { number: number; draft: StoredDraft };

let lastNumber = 0;

/** Stands in the plain store for an encrypted draft, so that a sign-out finds and deletes it. */
const SECRET = 'kept securely';

async function write(store: DraftStore, draft: StoredDraft) {
  lastNumber = Math.max(lastNumber + 1, Date.now());
  // A page that stayed open while its community was disconnected still knows the name.
  const groupNames = (store.isOfCommunity && nameGroup(draft.id)) || draft.groupNames;
  const stored: Numbered = { number: lastNumber, draft: { ...draft, groupNames } };
  const [key, text] = [toKey(store, draft.id), JSON.stringify(stored)];
  await setDeviceItem(key, store.isSecret ? SECRET : text);
  if (!store.isSecret) return;
  // Checked again: the user may have signed out meanwhile, which deletes all drafts.
  assertCurrent(store);
  await setSecureItem(key, text);
}

function nameGroup(draftId: string) {
  const id = toRecordId(draftId).replace(/^-(\d+)_.*$/, '$1');
  const settings = getSessionCache().queryClient.getQueryData<Settings>(SETTINGS_KEY);
  const group = findCommunity(settings?.groups, id);
  return group && [communityName(group)];
}

async function remove(store: DraftStore, id: string) {
  if (store.isSecret) await deleteSecureItem(toKey(store, id));
  await deleteDeviceItem(toKey(store, id));
}

function warn(what: string, error: unknown) {
  if (isCancel(error)) return;
  logFailure(`Draft ${what}:`, error);
}
