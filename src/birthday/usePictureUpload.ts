import { isCancel } from 'axios';
import { useEffect, useRef } from 'react';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import type { PickedFile } from '@/platform/files/pickedFile';
import { uploadPicture } from '@/post/media/uploadPicture';
import type { RecordForm } from '@/ui/form/useRecordForm';
import type { BirthdayForm } from './birthdayConfig';

/**
 * Uploads the picture that the user has picked. Until then it is a change of the form, which the device stores and a
 * leave guard asks about. The returned function waits for the upload: false when it has failed or was discarded.
 */
export function usePictureUpload({ store, change, value: { picked } }: RecordForm<BirthdayForm>) {
  const running = useRef(Promise.resolve(true));

  useEffect(() => {
    async function upload(file: PickedFile): Promise<boolean> {
      const isDiscarded = () => store.getState().value.picked !== file;
      try {
        const image_url = await uploadPicture(file);
        if (isDiscarded()) return false;
        change({ image_url, picked: null });
        return true;
      } catch (error) {
        if (isDiscarded() || isCancel(error)) return false;
        toast.error(`Не удалось загрузить картинку: ${extractErrorMessage(error)}`);
        change({ picked: null });
        return false;
      }
    }
    if (picked) running.current = upload(picked);
  }, [picked, store, change]);

  return () => running.current;
}
