import type { PersistedForm } from '@/drafts/createPersistedForm';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { PostAttachment } from '@/records/posts/postFields';
import { toEditedFields } from '../edit/editWallPost';
import { type Pinned, pinnedEditorText, vkAttachmentsToLocal } from './pinnedPost';

export type PinFields = {
  text: string;
  attachments: PostAttachment[];
  isClosed: boolean;
  isSigned: boolean;
  hasSource: boolean;
  source: string;
};

/** A publication that has been started but not completed. Stored, so that a retry doesn't publish twice. */
export type PinAttempt = {
  requestId: string;
  /** The form at that time. */
  typed: PinFields;
  /** What was sent: the form with what colleagues had changed. */
  fields: PinFields;
  /** Ids of the previous posts, which are deleted once the new one is pinned. */
  olds: number[];
};

type Extra = {
  attempt?: PinAttempt;
  /** The pinned post when the edit was begun, perhaps before a restart. */
  begun: { id?: number; fields: PinFields };
};

export type PinForm = PersistedForm<PinFields, Extra>;

/** The persisted form of a community's pinned post. */
export const usePinForm = (groupId: string, pinned: Pinned): PinForm | undefined =>
  usePersistedForm<PinFields, Extra>('pin', groupId, () => toPinFields(pinned), {
    extra: ({ attempt, begun = { id: pinned.post?.id, fields: toPinFields(pinned) } }) => ({
      attempt,
      begun,
    }),
    // A retry compares all fields with those of the stored attempt.
    savesAllFields: true,
    mustKeep: ({ attempt }) => attempt !== undefined,
  });

export const toPinFields = (pinned: Pick<Pinned, 'post' | 'config'>): PinFields => {
  const {
    isClosed = false,
    isSigned = false,
    source = '',
  } = pinned.post ? toEditedFields(pinned.post) : {};
  return {
    text: pinnedEditorText(pinned),
    attachments: vkAttachmentsToLocal(pinned.post?.attachments ?? []),
    isClosed,
    isSigned,
    hasSource: source !== '',
    source,
  };
};
