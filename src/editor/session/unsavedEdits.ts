import { createBus } from '@/core/events/createBus';
import type { UnsavedWork } from '@/drafts/unsavedWork';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';

/** Edits of a stored post that the service does not have yet, as the device keeps them. */
export type UnsavedEdits = UnsavedWork & {
  /** The version that they began from. */
  base: GarageItem;
  changes: GarageUpdate;
  /** The days of a series that is still to be made, in the user's words. */
  series: string;
  /** The series that the post had when these days were begun: with theirs, they have been made. */
  seriesBefore?: string | null;
  /** The user knows of them: he has just written them. */
  isTold?: boolean;
};

/** What a new post can be made of, once this one is out or deleted. */
export const hasOwnContent = ({ changes, media }: Pick<UnsavedEdits, 'changes' | 'media'>) =>
  Boolean(changes.text || changes.attachments || media.uploads.length > 0);

/** The device holds edits of a post that went out without them. */
export const orphanedEditsFound = createBus<[]>();

export const isUnsavedEdits = (work: UnsavedWork): work is UnsavedEdits => {
  const { base, changes } = work as Partial<UnsavedEdits>;
  return typeof base?.edit_rev === 'number' && typeof changes === 'object' && changes !== null;
};
