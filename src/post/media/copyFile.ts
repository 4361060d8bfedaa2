import { keepFile } from '@/platform/files/keptFile';
import type { PickedFile } from '@/platform/files/pickedFile';
import { generateUuidv7 } from '@/records/stamps';

/** Secures a copy of a picked file, which the system may take away at any time. */
export async function copyFile(file: PickedFile): Promise<{ id: string; file: PickedFile }> {
  const id = generateUuidv7();
  const uri = await keepFile(id, file.uri).catch((error) => {
    console.warn('Media: no copy', (error as Error | undefined)?.message);
    return file.uri;
  });
  return { id, file: { ...file, uri } };
}
