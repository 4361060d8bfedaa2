import { findKeptFile } from '@/platform/keptFile';
import type { PickedFile } from '@/platform/pickedFile';
import type { UploadKind } from './mediaState';

export type KeptUpload = {
  id: string;
  kind: UploadKind;
  file: PickedFile;
  digest?: string;
  /** Where it stood among the attachments. */
  place: number;
};

/** What of a post's media has not become a part of it yet. */
export type UnfinishedMedia = {
  uploads: KeptUpload[];
  /** Typed under "По URL" and not added. */
  address?: string;
};

/** The unsaved work that the media belong to: with it they outlive the editor. */
export type MediaKeeping = {
  read: () => UnfinishedMedia;
  keep: (media: UnfinishedMedia) => void;
  /** Resolves once the device holds the post as it is now. */
  secure: () => Promise<void>;
};

/** The uploads whose files are there, at the address that they have in this run of the app. */
export async function withFiles(uploads: KeptUpload[]): Promise<KeptUpload[]> {
  const found = await Promise.all(
    uploads.map(async (upload) => {
      const uri = await findKeptFile(upload.id);
      return uri ? [{ ...upload, file: { ...upload.file, uri } }] : [];
    }),
  );
  return found.flat();
}
