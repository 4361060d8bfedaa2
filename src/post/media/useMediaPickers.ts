import { extractErrorMessage } from '@/core/errors/errorTexts';
import { pickDocument } from '@/platform/documentPicker';
import { pickFromGallery, requestGalleryPermission } from '@/platform/imagePicker';
import type { PickedFile } from '@/platform/pickedFile';
import { toast } from '@/ui/toast';
import type { MediaUploads } from './createMediaUploads';
import { freePlaces, MAX_ATTACHMENTS, type UploadKind } from './mediaState';

const documentTypes = [
  'application/pdf',
  'application/msword',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  'application/vnd.ms-excel',
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  'text/plain',
  'application/zip',
  'application/x-zip-compressed',
];

async function chooseFromGallery(media: 'images' | 'videos'): Promise<PickedFile[]> {
  if (!(await requestGalleryPermission())) {
    toast.info('Разрешите доступ к галерее в настройках устройства');
    return [];
  }
  return pickFromGallery({ media, limit: media === 'images' ? MAX_ATTACHMENTS : 1, quality: 0.8 });
}

const choose: Record<UploadKind, () => Promise<PickedFile[]>> = {
  photo: () => chooseFromGallery('images'),
  video: () => chooseFromGallery('videos'),
  doc: async () => {
    const file = await pickDocument(documentTypes);
    return file ? [file] : [];
  },
};

/** Lets the user choose files and hands them to the uploads. */
export function useMediaPickers(uploads: MediaUploads, disabled: boolean) {
  async function pick(kind: UploadKind) {
    if (disabled || freePlaces(uploads.getState()) === 0) return;
    try {
      const files = await choose[kind]();
      if (files.length > 0) await uploads.pick(kind, files);
    } catch (error) {
      console.warn(`MediaEditor: ${kind} pick failed`, (error as Error | undefined)?.message);
      if (uploads.isCurrent()) toast.error(extractErrorMessage(error));
    }
  }
  return {
    pickPhoto: () => void pick('photo'),
    pickDocument: () => void pick('doc'),
    pickVideo: () => void pick('video'),
  };
}
