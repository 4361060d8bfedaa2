import { getDocumentAsync } from 'expo-document-picker';
import type { PickedFile } from '@/platform/files/pickedFile';

/** One file of the given MIME types, copied where the app may read it; null when dismissed. */
export async function pickDocument(mimeTypes: string[]): Promise<PickedFile | null> {
  const result = await getDocumentAsync({ type: mimeTypes, copyToCacheDirectory: true });
  const asset = result.canceled ? undefined : result.assets[0];
  if (!asset) return null;
  return { uri: asset.uri, name: asset.name, mimeType: asset.mimeType, size: asset.size };
}
