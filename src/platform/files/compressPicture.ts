import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import type { PickedFile } from '@/platform/files/pickedFile';

/** Their transparent parts would turn black, and what moves would stand still. */
const UNFIT = /\b(png|gif|webp)$/i;

/** VK scales larger pictures down to this, in pixels. */
export const LONGEST_SIDE = 2560;

/** Compresses a photo as the gallery does with picked ones, and scales it down to the size that VK keeps. */
export async function compressPicture(picture: PickedFile): Promise<PickedFile> {
  const { uri, name, mimeType = '' } = picture;
  // Some apps name no type but "image/*".
  if (UNFIT.test(mimeType) || UNFIT.test(name ?? '')) return picture;
  const context = ImageManipulator.manipulate(uri, {
    maxWidth: LONGEST_SIDE,
    maxHeight: LONGEST_SIDE,
  });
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
