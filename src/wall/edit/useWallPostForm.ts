import { isDeepEqual } from '@/core/isDeepEqual';
import type { PersistedForm } from '@/drafts/createPersistedForm';
import { isUnfinished } from '@/drafts/media/unfinishedMedia';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import { removeAccessKey } from '@/vk/wallAttachments';
import { getPostKey } from '@/vk/wallPost';
import type { CommunityPost } from '../data/communityPost';
import { editableAttachments } from './editableAttachments';
import { toEditedFields } from './editWallPost';

export type WallPostFields = ReturnType<typeof toFormFields>;

export type WallPostForm = PersistedForm<WallPostFields>;

/** What is being changed of a published post, begun with the post as it is. */
export const useWallPostForm = (post: CommunityPost): WallPostForm | undefined =>
  usePersistedForm('wall_post', getPostKey(post), () => toFormFields(post), {
    savesAllFields: true,
    wasSaved: async ({ fields, media }) =>
      fields &&
      !isUnfinished(media) &&
      isDeepEqual(sentPartOf({ ...toFormFields(post), ...fields }), sentPartOf(toFormFields(post))),
  });

const toFormFields = (post: CommunityPost) => {
  const { isClosed, isSigned, isAd, source } = toEditedFields(post);
  return {
    /** As the user saw it when he began. */
    post,
    text: post.text,
    attachments: editableAttachments(post.attachments),
    isClosed,
    isSigned,
    isAd,
    source,
    /** 0 leaves the post's topic as it is. */
    topic: 0,
  };
};

/** What a save makes of the post; VK gives its attachments another key from time to time. */
const sentPartOf = ({ post: _, attachments, ...fields }: WallPostFields) => ({
  ...fields,
  text: fields.text.trimEnd(),
  media: attachments.map(({ vk_ref }) => removeAccessKey(vk_ref ?? '')),
});
