import { useState } from 'react';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { logFailure } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import type { UploadKind } from '@/drafts/media/unfinishedMedia';
import { pickDocument } from '@/platform/files/documentPicker';
import type { PickedFile } from '@/platform/files/pickedFile';
import { chooseFromGallery } from './chooseFromGallery';
import type { MediaUploads } from './createMediaUploads';
import { countFreeSlots } from './mediaState';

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

const choose: Record<UploadKind, (free: number) => Promise<PickedFile[]>> = {
  photo: (free) => chooseFromGallery('images', free),
  video: () => chooseFromGallery('videos', 1),
  doc: async () => {
    const file = await pickDocument(documentTypes);
    return file ? [file] : [];
  },
};

/** Opens the device's pickers and uploads the chosen files. */
export function useMediaPickers(uploads: MediaUploads, disabled: boolean) {
  const [picks, setPicks] = useState(0);

  async function pick(kind: UploadKind) {
    const free = countFreeSlots(uploads.getState());
    if (disabled || free === 0) return;
    setPicks((count) => count + 1);
    try {
      // Busy from the press on: the phone hands the files over only seconds after its gallery has closed.
      await uploads.whileBusy(async () => {
        const files = await choose[kind](free);
        if (files.length > 0) await uploads.pick(kind, files);
      });
    } catch (error) {
      logFailure(`MediaEditor: ${kind} pick failed`, error);
      if (uploads.isCurrent()) toast.error(extractErrorMessage(error));
    }
    setPicks((count) => count - 1);
  }
  return {
    isPicking: picks > 0,
    pickPhoto: () => void pick('photo'),
    pickDocument: () => void pick('doc'),
    pickVideo: () => void pick('video'),
  };
}
