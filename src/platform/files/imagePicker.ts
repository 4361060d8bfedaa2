import { File } from 'expo-file-system';
import {
  type ImagePickerAsset,
  launchImageLibraryAsync,
  requestMediaLibraryPermissionsAsync,
} from 'expo-image-picker';
import type { PickedFile } from '@/platform/files/pickedFile';

export type GalleryOptions = {
  media?: 'images' | 'videos';
  /** How many may be chosen at once; 1 unless given. */
  limit?: number;
  quality?: number;
  /** Lets the user crop the picture first; only with a limit of 1. */
  crop?: boolean;
};

export async function requestGalleryPermission(): Promise<boolean> {
  return (await requestMediaLibraryPermissionsAsync()).granted;
}

/**
 * The files in the order of choosing; none when the user dismissed the gallery. The choice is lost if Android
 * ends the app meanwhile: the picker's `getPendingResultAsync` doesn't hear of it either.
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
  // Some galleries ignore the limit.
  return result.assets.slice(0, limit).map((asset) => ({
    ...nameAndType(asset),
    uri: asset.uri,
    // Of a picture the picker tells how large the original is, which it has made smaller.
    size: asset.type === 'image' ? new File(asset.uri).size : asset.fileSize,
    durationMs: asset.duration ?? undefined,
  }));
}

/** The picker writes each picture anew, as JPEG unless it was PNG, but goes on calling it "IMG_1.heic". */
function nameAndType({ type, fileName, mimeType }: ImagePickerAsset) {
  const name = fileName ?? undefined;
  if (type !== 'image' || mimeType === 'image/png' || mimeType === 'image/jpeg') {
    return { name, mimeType };
  }
  return { name: name && `${name.replace(/\.\w+$/, '')}.jpg`, mimeType: 'image/jpeg' };
}
