import { appendFile } from '@/platform/files/formFile';
import type { PickedFile } from '@/platform/files/pickedFile';
import { uploadTo } from './MediaApi';

const upload = uploadTo('/uploads');

/** Uploads a picture from the gallery that belongs to no post, and returns its address at the service. */
export async function uploadPicture({ uri, name, mimeType }: PickedFile): Promise<string> {
  const form = new FormData();
  await appendFile(form, 'file', {
    uri,
    name: name || `photo_${Date.now()}.jpg`,
    type: mimeType || 'image/jpeg',
  });
  const { url } = await upload(form);
  if (!url) throw new Error('Сервер не вернул адрес файла. Попробуйте ещё раз');
  return url;
}
