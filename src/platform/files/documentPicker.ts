import { getDocumentAsync } from 'expo-document-picker';
import type { PickedFile } from '@/platform/files/pickedFile';

/** Lets the user pick one file of these MIME types, and copies it into the app's cache; null when dismissed. */
export async function pickDocument(mimeTypes: string[]): Promise<PickedFile | null> {
  const result = await getDocumentAsync({ type: mimeTypes, copyToCacheDirectory: true });
  const asset = result.canceled ? undefined : result.assets[0];
  if (!asset) return null;
  return { uri: asset.uri, name: asset.name, mimeType: asset.mimeType, size: asset.size };
}
