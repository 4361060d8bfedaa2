import type { PersistedForm } from '@/drafts/createPersistedForm';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { PostAttachment } from '@/records/posts/postFields';
import { toEditedFields } from '../edit/editWallPost';
import { getPinContent, type PinContent, type Pinned } from './pinnedPost';
import { vkAttachmentsToLocal } from './pinParts';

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
  typed: PinFields;
  /** Ids of the previous posts, which are deleted once the new one is pinned. */
  olds: number[];
  /** Those of them that earlier attempts have published. */
  left?: number[];
};

type Extra = {
  attempt?: PinAttempt;
  /** The pinned post as the user has seen it last, perhaps before a restart. */
  seen: PinContent | null;
};

export type PinForm = PersistedForm<PinFields, Extra>;

/** The persisted form of a community's pinned post. */
export const usePinForm = (groupId: string, pinned: Pinned): PinForm | undefined =>
  usePersistedForm<PinFields, Extra>('pin', groupId, () => toPinFields(pinned), {
    extra: ({ attempt, seen = getPinContent(pinned) }) => ({ attempt, seen }),
    // A retry compares all fields with those of the stored attempt.
    savesAllFields: true,
    mustKeep: ({ attempt }) => attempt !== undefined,
  });

function toPinFields(pinned: Pinned): PinFields {
  const { isClosed = false, source = '' } = pinned.post ? toEditedFields(pinned.post) : {};
  return {
    text: getPinContent(pinned)?.text ?? '',
    attachments: vkAttachmentsToLocal(pinned.post?.attachments ?? []),
    isClosed,
    // A reader's signature can't be copied: this would be the administrator's.
    isSigned: false,
    hasSource: source !== '',
    source,
  };
}
