import { isCancel } from 'axios';
import { useEffect, useRef } from 'react';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import type { DraftUpload } from '@/drafts/media/unfinishedMedia';
import type { RecordForm } from '@/drafts/useRecordForm';
import { deleteStoredFile, findStoredFile } from '@/platform/files/storedFile';
import { uploadPicture } from '@/post/media/uploadPicture';
import { BIRTHDAY_IMAGE_URL_PATTERN } from '@/records/settings/birthday';
import type { BirthdayForm } from './birthdayConfig';

/**
 * Uploads the picture that the user has picked. Until then it is a change of the form, which the device stores and a
 * leave guard asks about. The returned function waits for the upload: false when it has failed or was discarded.
 */
export function usePictureUpload({ store, change, value: { picked } }: RecordForm<BirthdayForm>) {
  const running = useRef(Promise.resolve(true));

  useEffect(() => {
    async function upload(picture: DraftUpload): Promise<boolean> {
      const result = await send(picture).catch((error: unknown) => ({ error }));
      // After a sign-out the picture waits with the other edits.
      if ('error' in result && isCancel(result.error)) return false;
      void deleteStoredFile(picture.id).catch(() => {});
      if (store.getState().value.picked?.id !== picture.id) return false;
      if ('error' in result) {
        toast.error(`Не удалось загрузить картинку: ${extractErrorMessage(result.error)}`);
        change({ picked: null });
        return false;
      }
      change({ ...result, picked: null });
      return true;
    }
    running.current = picked ? upload(picked) : Promise.resolve(true);
  }, [picked, store, change]);

  return () => running.current;
}

async function send({ id, file }: DraftUpload) {
  // The file's address may have changed since the app was killed.
  const uri = (await findStoredFile(id)) ?? file?.uri ?? '';
  const image_url = await uploadPicture({ ...file, uri });
  // The service takes every picture, but greetings can't be saved with one of another format.
  if (!BIRTHDAY_IMAGE_URL_PATTERN.test(image_url)) {
    throw new Error('нужен файл JPEG, PNG, WebP, GIF или HEIC');
  }
  return { image_url };
}
