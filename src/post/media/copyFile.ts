import type { PickedFile } from '@/platform/files/pickedFile';
import { storeFile } from '@/platform/files/storedFile';
import { generateUuidv7 } from '@/records/idsAndTimes';

/** Secures a copy of a picked file, which the system may take away at any time. */
export async function copyFile(file: PickedFile): Promise<{ id: string; file: PickedFile }> {
  const id = generateUuidv7();
  const uri = await storeFile(id, file.uri).catch((error) => {
    console.warn('Media: no copy', (error as Error | undefined)?.message);
    return file.uri;
  });
  return { id, file: { ...file, uri } };
}
