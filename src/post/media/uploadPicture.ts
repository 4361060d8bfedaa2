import type { PickedFile } from '@/platform/files/pickedFile';
import { mediaApi } from './MediaApi';
import { sendFile } from './sendUpload';

/** Uploads a picture from the gallery that belongs to no post, and returns its address at the service. */
export const uploadPicture = async (picture: PickedFile): Promise<string> =>
  (await sendFile(mediaApi(), 'photo', picture)).url;
