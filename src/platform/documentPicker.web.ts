import { chooseFiles } from '@/platform/fileInput';
import type { PickedFile } from '@/platform/pickedFile';

export async function pickDocument(mimeTypes: string[]): Promise<PickedFile | null> {
  return (await chooseFiles(mimeTypes.join(','), false))[0] ?? null;
}
