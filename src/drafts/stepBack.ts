import type { PostAttachment } from '@/records/posts/postFields';

/** The part of a post that a template replaces. */
export type PostContent = { text: string; attachments?: PostAttachment[] };

/**
 * `to`: what "Вернуть" restores. `from`: what the tool has left, to notice if the user has edited it since.
 * `isRedo`: "Вернуть" itself has added it. `groupId`: the community that the attachments in `to` were made for.
 */
export type UndoStep = {
  to: PostContent;
  from: PostContent;
  isRedo?: boolean;
  groupId: string | null;
};

/** Whether "Вернуть" would restore a text that was cleared, so that it is nowhere else. */
export const hasClearedText = (step: UndoStep | undefined): boolean =>
  step !== undefined && step.to.text.trim() !== '' && step.from.text.trim() === '';

/** Where a draft keeps what the next "Вернуть" restores, so that it outlives the editor. */
export type StepBack = {
  read: () => UndoStep | undefined;
  save: (step: UndoStep | undefined) => void;
};
