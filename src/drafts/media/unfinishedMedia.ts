import type { PickedFile } from '@/platform/files/pickedFile';
import { findStoredFile } from '@/platform/files/storedFile';
import { isBlankPoll, type PollForm } from './pollForm';
import { isBlankProduct, type ProductForm } from './productForm';

export type UploadKind = 'photo' | 'video' | 'doc';

type PickedMedia = {
  kind: UploadKind;
  file: PickedFile;
  /** Tells equal photos apart from different ones. */
  digest?: string;
};
type TypedPoll = { kind: 'poll'; poll: PollForm; file?: undefined; digest?: undefined };

/** What the service makes an attachment of. */
export type MediaSource = PickedMedia | TypedPoll;

/** What the user is writing beside the grid; missing while he isn't. */
export type MediaForms = {
  /** Of a picture that is to be added. */
  address?: string;
  poll?: PollForm;
  product?: ProductForm;
};

export type KeptUpload = MediaSource & {
  id: string;
  /** Where it stood among the attachments. */
  place: number;
};

/** What of a post's media has not become a part of it yet. */
export type UnfinishedMedia = MediaForms & { uploads: KeptUpload[] };

/** The unsaved work that the media belong to: with it they outlive the editor. */
export type MediaKeeping = {
  read: () => UnfinishedMedia;
  keep: (media: UnfinishedMedia) => void;
  /** Resolves once the device holds the post as it is now. */
  flush: () => Promise<void>;
};

/** Something was typed beside the grid and not added. */
export const hasTyped = ({ address, poll, product }: MediaForms): boolean =>
  Boolean(address?.trim()) ||
  (poll !== undefined && !isBlankPoll(poll)) ||
  (product !== undefined && !isBlankProduct(product));

/** Losing it would take something away from the user. */
export const isUnfinished = (media: UnfinishedMedia): boolean =>
  media.uploads.length > 0 || hasTyped(media);

/** The copies of files that it needs. */
export const filesOfMedia = ({ uploads, product }: UnfinishedMedia): string[] =>
  [...uploads, ...(product?.photos ?? [])].map(({ id }) => id);

/** What can go on: files are there or not, at the address that they have in this run of the app. */
export async function withFiles<Kept extends { id: string; file?: { uri: string } }>(
  kept: readonly Kept[],
): Promise<Kept[]> {
  const found = await Promise.all(
    kept.map(async (each) => {
      if (!each.file) return [each];
      const uri = await findStoredFile(each.id);
      return uri ? [{ ...each, file: { ...each.file, uri } }] : [];
    }),
  );
  return found.flat();
}
