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

/** A publication whose post is not known to be pinned yet. */
export type PinAttempt = {
  requestId: string;
  fields: PinFields;
  /** The posts that it takes the place of. */
  olds: number[];
};

type More = { attempt?: PinAttempt };

export type PinForm = PersistedForm<PinFields, More>;

/** What is being written for a community's pin, begun with the one that is there. */
export const usePinForm = (groupId: string, pinned: Pinned): PinForm | undefined =>
  usePersistedForm<PinFields, More>('pin', groupId, () => toFormFields(pinned), {
    extra: ({ attempt }) => ({ attempt }),
    // The same content goes out once, so it is compared as a whole.
    savesAllFields: true,
    mustKeep: ({ attempt }) => attempt !== undefined,
  });

const toFormFields = (pinned: Pinned): PinFields => {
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
