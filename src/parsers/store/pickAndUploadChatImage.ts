import { appendFile } from '@/platform/files/formFile';
import { pickFromGallery } from '@/platform/files/imagePicker';
import { uploadTo } from '@/post/media/MediaApi';

const upload = uploadTo('/uploads');

/** The address of a picture from the gallery; undefined when the user picks none. */
export async function pickAndUploadChatImage(): Promise<string | undefined> {
  const [image] = await pickFromGallery({ quality: 0.8 });
  if (!image) return undefined;
  const form = new FormData();
  await appendFile(form, 'file', {
    uri: image.uri,
    name: image.name || `photo_${Date.now()}.jpg`,
    type: image.mimeType || 'image/jpeg',
  });
  return (await upload(form)).url;
}
