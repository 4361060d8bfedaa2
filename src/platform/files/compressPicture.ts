import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import type { PickedFile } from '@/platform/files/pickedFile';

/** Their transparent parts would turn black, and what moves would stand still. */
const UNFIT = /\b(png|gif|webp)$/i;

/** Compresses a photo from another app as the gallery does with picked ones. */
export async function compressPicture(picture: PickedFile): Promise<PickedFile> {
  const { uri, name, mimeType = '' } = picture;
  // Some apps name no type but "image/*".
  if (UNFIT.test(mimeType) || UNFIT.test(name ?? '')) return picture;
  const context = ImageManipulator.manipulate(uri);
  const image = await context.renderAsync();
  const saved = await image.saveAsync({ compress: 0.8, format: SaveFormat.JPEG });
  // Or both would stay in memory until the next garbage collection.
  context.release();
  image.release();
  return {
    uri: saved.uri,
    name: name?.replace(/(\.\w+)?$/, '.jpg'),
    mimeType: 'image/jpeg',
  };
}
