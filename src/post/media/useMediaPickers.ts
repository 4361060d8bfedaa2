import { extractErrorMessage } from '@/core/errors/errorTexts';
import { logFailure } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import type { UploadKind } from '@/drafts/media/unfinishedMedia';
import { pickDocument } from '@/platform/files/documentPicker';
import type { PickedFile } from '@/platform/files/pickedFile';
import { useBusy } from '@/ui/useBusy';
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
  const picking = useBusy();

  const pick = (kind: UploadKind) => () => {
    const free = countFreeSlots(uploads.getState());
    if (disabled || free === 0) return;
    async function add() {
      const files = await choose[kind](free);
      if (files.length > 0) await uploads.pick(kind, files);
    }
    void picking.run(
      () => uploads.whileBusy(add),
      (error) => {
        logFailure(`MediaEditor: ${kind} pick failed`, error);
        if (uploads.isCurrent()) toast.error(extractErrorMessage(error));
      },
    );
  };
  return {
    isPicking: picking.isBusy,
    pickPhoto: pick('photo'),
    pickDocument: pick('doc'),
    pickVideo: pick('video'),
  };
}
