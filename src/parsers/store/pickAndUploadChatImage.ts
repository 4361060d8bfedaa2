import { pickFromGallery } from '@/platform/files/imagePicker';
import { uploadPicture } from '@/post/media/uploadPicture';

/** The address of a picture from the gallery; undefined when the user picks none. */
export async function pickAndUploadChatImage(): Promise<string | undefined> {
  const [image] = await pickFromGallery({ quality: 0.8 });
  return image && uploadPicture(image);
}
