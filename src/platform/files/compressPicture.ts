import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import type { PickedFile } from '@/platform/files/pickedFile';

/**
 * Compresses a photo from another app as the gallery does with picked ones. PNG has no quality to lower, and a GIF
 * would stand still.
 */
export async function compressPicture(picture: PickedFile): Promise<PickedFile> {
  const { uri, name, mimeType = '' } = picture;
  if (['image/png', 'image/gif'].includes(mimeType)) return picture;
  const context = ImageManipulator.manipulate(uri);
  const image = await context.renderAsync();
  const saved = await image.saveAsync({ compress: 0.8, format: SaveFormat.JPEG });
  // Or both would stay in memory until the next garbage collection.
  context.release();
  image.release();
  return { uri: saved.uri, name: name?.replace(/(\.\w+)?$/, '.jpg'), mimeType: 'image/jpeg' };
}
