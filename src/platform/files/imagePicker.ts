import { File } from 'expo-file-system';
import {
  type ImagePickerAsset,
  launchImageLibraryAsync,
  requestMediaLibraryPermissionsAsync,
} from 'expo-image-picker';
import type { PickedFile } from '@/platform/files/pickedFile';

export type GalleryOptions = {
  media?: 'images' | 'videos';
  /** How many files can be chosen at once; 1 by default. Some galleries ignore a higher limit. */
  limit?: number;
  quality?: number;
  /** Lets the user crop the picture first; only with a limit of 1. */
  crop?: boolean;
};

export async function requestGalleryPermission(): Promise<boolean> {
  return (await requestMediaLibraryPermissionsAsync()).granted;
}

/**
 * Resolves with the files in the order in which they were chosen; none when the user dismissed the gallery. The
 * choice is lost if Android kills the app meanwhile: `getPendingResultAsync` of the picker doesn't return it.
 */
export async function pickFromGallery({
  media = 'images',
  limit = 1,
  quality = 0.8,
  crop = false,
}: GalleryOptions = {}): Promise<PickedFile[]> {
  const result = await launchImageLibraryAsync({
    mediaTypes: [media],
    allowsMultipleSelection: limit > 1,
    selectionLimit: limit,
    orderedSelection: limit > 1,
    allowsEditing: crop && limit === 1,
    quality,
  });
  if (result.canceled) return [];
  return result.assets.map((asset) => ({
    ...nameAndType(asset),
    uri: asset.uri,
    // For pictures `fileSize` is the size of the original, not of the compressed file.
    size: asset.type === 'image' ? new File(asset.uri).size : asset.fileSize,
    durationMs: asset.duration ?? undefined,
  }));
}

/** The picker converts pictures to JPEG, except PNG, but keeps names such as "IMG_1.heic". */
function nameAndType({ type, fileName, mimeType }: ImagePickerAsset) {
  const name = fileName ?? undefined;
  if (type !== 'image' || mimeType === 'image/png' || mimeType === 'image/jpeg') {
    return { name, mimeType };
  }
  return { name: name && `${name.replace(/\.\w+$/, '')}.jpg`, mimeType: 'image/jpeg' };
}
