import { Directory, Paths } from 'expo-file-system';
import { Image } from 'expo-image';
import { SHARED_FOLDER } from './shareText';

/** Deletes all cached pictures, including the copies that the pickers have made, and files made to be shared. */
export async function clearPictures(): Promise<void> {
  await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
  for (const name of ['ImagePicker', 'ImageManipulator', 'DocumentPicker', SHARED_FOLDER]) {
    const copies = new Directory(Paths.cache, name);
    if (copies.exists) copies.delete();
  }
}
