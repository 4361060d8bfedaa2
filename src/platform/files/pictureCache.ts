import { Directory, Paths } from 'expo-file-system';
import { Image } from 'expo-image';

/** Deletes all cached pictures, including the copies that the pickers have made. */
export async function clearPictures(): Promise<void> {
  await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
  for (const name of ['ImagePicker', 'DocumentPicker']) {
    const copies = new Directory(Paths.cache, name);
    if (copies.exists) copies.delete();
  }
}
