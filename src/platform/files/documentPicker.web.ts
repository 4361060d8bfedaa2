import { chooseFiles } from '@/platform/files/fileInput';
import type { PickedFile } from '@/platform/files/pickedFile';

export async function pickDocument(mimeTypes: string[]): Promise<PickedFile | null> {
  return (await chooseFiles(mimeTypes.join(','), false))[0] ?? null;
}
