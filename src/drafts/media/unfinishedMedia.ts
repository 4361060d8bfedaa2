import type { PickedFile } from '@/platform/files/pickedFile';
import { findStoredFile } from '@/platform/files/storedFile';
import { isBlankPoll, type PollForm } from './pollForm';
import { isBlankProduct, type ProductForm } from './productForm';

export type UploadKind = 'photo' | 'video' | 'doc';

type PickedMedia = {
  kind: UploadKind;
  file: PickedFile;
  /** A hash of the file, by which the same photo is recognised. */
  digest?: string;
};
type TypedPoll = { kind: 'poll'; poll: PollForm; file?: undefined; digest?: undefined };

/** What an attachment is made of: a file to upload or a typed poll. */
export type MediaSource = PickedMedia | TypedPoll;

/** The open forms beside the grid of media. */
export type MediaForms = {
  /** The URL of a picture that the user wants to add. */
  address?: string;
  poll?: PollForm;
  product?: ProductForm;
};

export type DraftUpload = MediaSource & {
  id: string;
  /** The index among the attachments. */
  position: number;
};

/** The media of a draft that are not attached to the post yet: running uploads and open forms. */
export type UnfinishedMedia = MediaForms & { uploads: DraftUpload[] };

/** Gives the `MediaEditor` access to the draft that its media belong to, so that uploads survive a restart. */
export type MediaDraft = {
  read: () => UnfinishedMedia;
  save: (media: UnfinishedMedia) => void;
  /** Stores the draft now, with the post as it is. */
  flush: () => Promise<void>;
  /**
   * Of a draft that stays when its editor is left: returns the function that saves what arrives only then, which returns
   * false when the draft is no longer as it was left.
   */
  prepareLateSave?: () => (media: UnfinishedMedia) => boolean;
};

/** True when a form beside the grid holds something that was not added to the post. */
export const hasTyped = ({ address, poll, product }: MediaForms): boolean =>
  Boolean(address?.trim()) ||
  (poll !== undefined && !isBlankPoll(poll)) ||
  (product !== undefined && !isBlankProduct(product));

/** True when the user would lose something without these media. */
export const isUnfinished = (media: UnfinishedMedia): boolean =>
  media.uploads.length > 0 || hasTyped(media);

/** The ids of the stored files that the media need. */
export const getFileIds = ({ uploads, product }: UnfinishedMedia): string[] =>
  [...uploads, ...(product?.photos ?? [])].map(({ id }) => id);

/**
 * Restored uploads with the current URIs of their files, which may change between runs of the app. An upload whose
 * file is gone is left out.
 */
export async function restoreFileUris<Stored extends { id: string; file?: { uri: string } }>(
  stored: readonly Stored[],
): Promise<Stored[]> {
  const found = await Promise.all(
    stored.map(async (each) => {
      if (!each.file) return [each];
      const uri = await findStoredFile(each.id);
      return uri ? [{ ...each, file: { ...each.file, uri } }] : [];
    }),
  );
  return found.flat();
}
