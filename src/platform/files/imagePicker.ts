import { File } from 'expo-file-system';
import {
  type ImagePickerAsset,
  launchImageLibraryAsync,
  requestMediaLibraryPermissionsAsync,
} from 'expo-image-picker';
import { compressPicture, LONGEST_SIDE } from '@/platform/files/compressPicture';
import type { PickedFile } from '@/platform/files/pickedFile';

export type GalleryOptions = {
  media?: 'images' | 'videos';
  /** How many files can be chosen at once; 1 by default. Some galleries ignore a higher limit. */
  limit?: number;
  quality?: number;
  /** Lets the user crop the picture first; only with a limit of 1. */
  crop?: boolean;
  /** Scales pictures down to the size that VK keeps, which saves half of the upload. */
  isForVk?: boolean;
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
  isForVk = false,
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
  const files: PickedFile[] = [];
  // One at a time: a large picture takes much memory.
  for (const asset of result.assets) files.push(await toFile(asset, isForVk));
  return files;
}

async function toFile(asset: ImagePickerAsset, isForVk: boolean): Promise<PickedFile> {
  const { uri, type, width, height } = asset;
  const file = { ...nameAndType(asset), uri };
  if (type !== 'image') {
    return { ...file, size: asset.fileSize, durationMs: asset.duration ?? undefined };
  }
  const isLarge = Math.max(width, height) > LONGEST_SIDE;
  const picture = isForVk && isLarge ? await compressPicture(file).catch(() => file) : file;
  // The picker's copy has several megabytes, and the system clears the cache only once the phone is full.
  const copy = new File(uri);
  if (picture.uri !== uri && copy.exists) copy.delete();
  // `fileSize` is the size of the original, not of the compressed file.
  return { ...picture, size: new File(picture.uri).size };
}

/** The picker converts pictures to JPEG, except PNG, but keeps names such as "IMG_1.heic". */
function nameAndType({ type, fileName, mimeType }: ImagePickerAsset) {
  const name = fileName ?? undefined;
  if (type !== 'image' || mimeType === 'image/png' || mimeType === 'image/jpeg') {
    return { name, mimeType };
  }
  return { name: name && `${name.replace(/\.\w+$/, '')}.jpg`, mimeType: 'image/jpeg' };
}
