import { Directory, Paths } from 'expo-file-system';
import { Image } from 'expo-image';

/** Deletes the copies that pictures on screen and in the pickers have left on the phone. */
export async function clearPictures(): Promise<void> {
  await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
  for (const name of ['ImagePicker', 'DocumentPicker']) {
    const copies = new Directory(Paths.cache, name);
    if (copies.exists) copies.delete();
  }
}
