import { createEvent } from '@/core/events/createEvent';
import type { StoredDraft } from '@/drafts/draftStore';
import type { UndoStep } from '@/drafts/stepBack';
import type { LeftBehind } from '@/post/group/groupBoundAttachments';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';

/** Edits of a stored post that the service doesn't have yet, as autosave stores them on the device. */
export type UnsavedEdits = StoredDraft & {
  /** The version that they are based on. */
  base: GarageItem;
  changes: GarageUpdate;
  /** Typed fields that can't be saved until they are corrected. */
  invalidFields?: GarageUpdate;
  /** The days of a series that is not created yet, as typed. */
  series: string;
  /** The post's `schedule_text` before these days were typed. If it equals them by now, the series exists. */
  seriesBefore?: string | null;
  /** Polls and goods of the communities that the post has been moved from. */
  leftBehind?: LeftBehind;
  stepBack?: UndoStep;
  /** No toast about restored edits is needed: the user has just written them. */
  isTold?: boolean;
};

/** Whether a new post can be made of the edits once this one is published or deleted. */
export const hasOwnContent = ({ changes, media }: Pick<UnsavedEdits, 'changes' | 'media'>) =>
  Boolean(changes.text || changes.attachments || media.uploads.length > 0);

/** Fired when edits came too late for a published post. They stay on the device and are offered as a new post. */
export const orphanedEditsFound = createEvent<[]>();

export const isUnsavedEdits = (work: StoredDraft): work is UnsavedEdits => {
  const { base, changes } = work as Partial<UnsavedEdits>;
  return typeof base?.edit_rev === 'number' && typeof changes === 'object' && changes !== null;
};
