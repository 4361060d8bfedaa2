import type { PostAttachment } from '@/records/posts/postFields';
import type { VkAttachment } from '@/records/vk/vk';
import { getBestPhotoUrl, getFullPhotoUrl, getVideoThumbUrl } from '@/vk/pictures';
import { getWallAttachmentRef, isEditableWallAttachment } from '@/vk/wallAttachments';

type Named = { title?: string; artist?: string };

/** The attachments of a published post that the editor can show. A save keeps the others. */
export const vkAttachmentsToEditable = (attachments: VkAttachment[]): PostAttachment[] =>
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
