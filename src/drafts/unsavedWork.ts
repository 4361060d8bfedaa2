import { CanceledError, isCancel } from 'axios';
import { isUnsavedKey } from '@/core/session/unsavedKeys';
import { deleteStoredFile, getStoredFileIds } from '@/platform/files/storedFile';
import {
  deleteDeviceItem,
  getDeviceItem,
  getDeviceKeys,
  setDeviceItem,
} from '@/platform/store/deviceStore';
import { runSerially } from '@/platform/store/runSerially';
import { filesOfMedia, type UnfinishedMedia } from './media/unfinishedMedia';

/** What somebody has written and not saved yet: a new post, or edits of a stored one. */
export type UnsavedWork = {
  /** The draft's own, or that of the post being edited. */
  id: string;
  /** The files of its uploads are kept for as long as some work names them. */
  media: UnfinishedMedia;
  /** Those of the community's own first comment. */
  commentMedia?: UnfinishedMedia;
};

/** Where the work in one garage is kept, for as long as it is this user's to write in. */
export type DraftStore = { key: string; isCurrent: () => boolean };

type Works = readonly UnsavedWork[];

function check({ isCurrent }: DraftStore) {
  if (!isCurrent()) throw new CanceledError('The place of unsaved work is closed');
}

/** The work left in one garage, the newest last. */
export function readWork(place: DraftStore): Promise<UnsavedWork[]> {
  return runSerially(place.key, async () => {
    check(place);
    const works = await read(place);
    check(place);
    return works;
  }).catch((error) => {
    warn('not read', error);
    return [];
  });
}

export const keepWork = (place: DraftStore, work: UnsavedWork) =>
  change(place, (works) => [...without(works, work.id), work]);

export const dropWork = (place: DraftStore, id: string) =>
  change(place, (works) => without(works, id));

/** The work of one editor becomes that of another, in one step. */
export const replaceWork = (place: DraftStore, id: string, next: UnsavedWork) =>
  change(place, (works) => [...without(without(works, id), next.id), next]);

export const dropAllWork = (key: string) => change({ key, isCurrent: () => true }, () => []);

/**
 * Drops the work under these keys, and with it every file that no work left here names: the app may have
 * ended between a file and the work it belongs to.
 */
export async function forgetWork(keys: readonly string[]): Promise<void> {
  // Listed before anybody else can have signed in and picked something.
  const files = await getStoredFileIds();
  await Promise.all(keys.map(dropAllWork));
  const left = await Promise.all(
    (await getDeviceKeys()).filter(isUnsavedKey).map((key) => read({ key })),
  );
  const named = filesOf(left.flat());
  await Promise.all(files.filter((id) => !named.includes(id)).map(deleteStoredFile));
}

const without = (works: Works, id: string) => works.filter((work) => work.id !== id);

/** One write for all that changes together; the files that nothing names any more go after it. */
async function change(place: DraftStore, next: (works: Works) => Works): Promise<void> {
  try {
    await runSerially(place.key, async () => {
      check(place);
      const before = await read(place);
      check(place);
      const after = next(before);
      if (after.length > 0) await setDeviceItem(place.key, JSON.stringify(after));
      else await deleteDeviceItem(place.key);
      const named = filesOf(after);
      const left = filesOf(before).filter((id) => !named.includes(id));
      await Promise.all(left.map(deleteStoredFile));
    });
  } catch (error) {
    warn('not kept', error);
  }
}

const filesOf = (works: Works) =>
  works.flatMap(({ media, commentMedia }) => [
    ...filesOfMedia(media),
    ...(commentMedia ? filesOfMedia(commentMedia) : []),
  ]);

/** What is stored can be damaged. */
async function read({ key }: Pick<DraftStore, 'key'>): Promise<UnsavedWork[]> {
  const stored = await getDeviceItem(key);
  try {
    const works: unknown = JSON.parse(stored ?? '[]');
    if (!Array.isArray(works)) return [];
    return works.flatMap((work) =>
      typeof work?.id === 'string' && Array.isArray(work.media?.uploads) ? work : [],
    );
  } catch {
    return [];
  }
}

function warn(what: string, error: unknown) {
  if (isCancel(error)) return;
  console.warn(`Unsaved work ${what}:`, (error as Error | undefined)?.message);
}
