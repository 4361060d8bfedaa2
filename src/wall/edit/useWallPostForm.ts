import { isDeepEqual } from '@/core/isDeepEqual';
import type { PersistedForm } from '@/drafts/createPersistedForm';
import { isUnfinished } from '@/drafts/media/unfinishedMedia';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import { removeAccessKey } from '@/vk/wallAttachments';
import { getPostKey } from '@/vk/wallPost';
import type { CommunityPost } from '../data/communityPost';
import { editableAttachments } from './editableAttachments';
import { editedPartOf } from './editWallPost';

type WallPostFields = ReturnType<typeof fieldsOf>;

export type WallPostForm = PersistedForm<WallPostFields>;

/** What is being changed of a published post, begun with the post as it is. */
export const useWallPostForm = (post: CommunityPost): WallPostForm | undefined =>
  usePersistedForm('wall_post', getPostKey(post), () => fieldsOf(post), {
    savesAllFields: true,
    wasSaved: async ({ fields, media }) =>
      fields &&
      !isUnfinished(media) &&
      isDeepEqual(sentPartOf({ ...fieldsOf(post), ...fields }), sentPartOf(fieldsOf(post))),
  });

const fieldsOf = (post: CommunityPost) => {
  const { isClosed, isSigned, isAd } = editedPartOf(post);
  return {
    /** As the user saw it when he began. */
    post,
    text: post.text,
    attachments: editableAttachments(post.attachments),
    isClosed,
    isSigned,
    isAd,
    source: post.copyright?.link ?? '',
    topic: 0,
  };
};

/** What a save makes of the post; VK gives its attachments another key from time to time. */
const sentPartOf = ({ post: _, attachments, ...fields }: WallPostFields) => ({
  ...fields,
  media: attachments.map(({ vk_ref }) => removeAccessKey(vk_ref ?? '')),
});
