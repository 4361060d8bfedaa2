import { isDeepEqual } from '@/core/isDeepEqual';
import type { FormDraft, PersistedForm } from '@/drafts/createPersistedForm';
import { isUnfinished } from '@/drafts/media/unfinishedMedia';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { PostAttachment } from '@/records/posts/postFields';
import type { VkAttachment } from '@/records/vk/vk';
import { getBestPhotoUrl, getFullPhotoUrl, getVideoThumbUrl } from '@/vk/pictures';
import {
  getWallAttachmentRef,
  isEditableWallAttachment,
  removeAccessKey,
} from '@/vk/wallAttachments';
import { getPostKey } from '@/vk/wallPost';
import type { CommunityPost } from '../data/communityPost';
import { type EditedFields, toEditedFields } from './editWallPost';

export type WallPostFields = ReturnType<typeof toFormFields>;

type Extra = {
  /** The last save, until its outcome is known. `sent` has the values of the variables in `typed`. */
  unconfirmed?: { typed: string; sent: EditedFields };
};

export type WallPostForm = PersistedForm<WallPostFields, Extra>;
export type WallPostDraft = FormDraft<WallPostFields, Extra>;

/**
 * The persisted form of the published post editor. A pin that the server renews (`isRenewed`) gets a new id each time,
 * so its draft belongs to the wall.
 */
export const useWallPostForm = (post: CommunityPost, isRenewed = false): WallPostForm | undefined =>
  usePersistedForm<WallPostFields, Extra>(
    'wall_post',
    isRenewed ? `${post.owner_id}_pin` : getPostKey(post),
    () => toFormFields(post),
    {
      extra: ({ unconfirmed }) => ({ unconfirmed }),
      savesAllFields: true,
      wasSaved: async (draft) => isSavedIn(post, draft),
    },
  );

/** Whether the post is as the user wrote it. */
export function isSavedIn(
  post: CommunityPost,
  { fields, media, unconfirmed }: WallPostDraft,
): boolean {
  if (!fields || isUnfinished(media)) return false;
  const start = toFormFields(post);
  const typed = { ...start, ...fields };
  const sent = typed.text === unconfirmed?.typed ? unconfirmed.sent : undefined;
  return [typed, { ...typed, ...(sent && { text: sent.text }) }].some((saved) =>
    isDeepEqual(toSavedPart(saved), toSavedPart(start)),
  );
}

/** Whether the draft has a text or media of its own, of which a new post can be made. */
export function hasOwnContent({ fields, media }: WallPostDraft): boolean {
  if (isUnfinished(media)) return true;
  if (!fields?.post) return false;
  const start = toFormFields(fields.post);
  const { text, attachments } = { ...start, ...fields };
  return text !== start.text || !isDeepEqual(attachments, start.attachments);
}

const toFormFields = (post: CommunityPost) => {
  const { isClosed, isSigned, isAd, source } = toEditedFields(post);
  return {
    /** The post as it was when the editor was opened: a save compares it with the wall to find conflicts. */
    post,
    text: post.text,
    attachments: vkAttachmentsToEditable(post.attachments),
    isClosed,
    isSigned,
    isAd,
    source,
    /** 0 keeps the current topic. */
    topic: 0,
  };
};

/** What a save stores, for comparison: without access keys, because VK changes them from time to time. */
const toSavedPart = ({ post: _, attachments, ...fields }: WallPostFields) => ({
  ...fields,
  text: fields.text.trimEnd(),
  media: attachments.map(({ vk_ref }) => removeAccessKey(vk_ref ?? '')),
});

type Named = { title?: string; artist?: string };

/** The attachments of a published post that the editor can show. A save keeps the others. */
const vkAttachmentsToEditable = (attachments: VkAttachment[]): PostAttachment[] =>
  attachments.filter(isEditableWallAttachment).map((attachment) => {
    const vk_ref = getWallAttachmentRef(attachment);
    const { photo, video } = attachment;
    if (photo) {
      const [url, preview_url] = [getFullPhotoUrl(photo), getBestPhotoUrl(photo)];
      return { type: 'photo', url, preview_url, vk_ref };
    }
    if (video) {
      return { type: 'video', preview_url: getVideoThumbUrl(video), title: video.title, vk_ref };
    }
    const { title, artist } = attachment[attachment.type] as Named;
    if (attachment.type === 'doc') return { type: 'doc', title, vk_ref };
    return { type: 'audio', title: [artist, title].filter(Boolean).join(' — '), vk_ref };
  });
