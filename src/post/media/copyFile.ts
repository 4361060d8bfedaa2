import { logFailure } from '@/core/errors/localLog';
import type { UploadKind } from '@/drafts/media/unfinishedMedia';
import type { PickedFile } from '@/platform/files/pickedFile';
import { deleteStoredFile, hashFile, storeFile } from '@/platform/files/storedFile';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { NewUpload } from './mediaState';

/** Stores a copy of a picked file, because the system may delete the original at any time. */
export async function copyFile(file: PickedFile): Promise<{ id: string; file: PickedFile }> {
  const id = generateUuidv7();
  const uri = await storeFile(id, file.uri).catch((error) => {
    logFailure('Media: no copy', error);
    return file.uri;
  });
  return { id, file: { ...file, uri } };
}

/** With a digest to recognise the same photo again; hashing a long video would take too long. */
export async function copyPickedMedia(
  kind: UploadKind,
  picked: PickedFile,
): Promise<NewUpload | undefined> {
  const copy = await copyFile(picked);
  if (kind !== 'photo') return copy;
  const digest = await hashFile(copy.file.uri).catch(() => undefined);
  if (digest) return { ...copy, digest };
  logFailure('MediaEditor: photo read failed');
  await deleteStoredFile(copy.id).catch(() => {});
  return undefined;
}
