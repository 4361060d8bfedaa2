import { VK_DOMAIN } from '@/core/vkHosts';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import type { WallPost } from '@/records/vk/vk';
import { type Authors, getAuthorInfo } from '@/vk/authors';
import { getFullPhotoUrl } from '@/vk/pictures';
import { getPostKey, getWallPostUrl } from '@/vk/wallPost';

type GarageAttachment = { type: 'photo' | 'video' | 'doc' | 'link'; url: string };

export type PostContent = {
  text: string;
  garageAttachments: GarageAttachment[];
  photoUrls: string[];
  videoAttachments: NonNullable<CreativityDraft['videoAttachments']>;
};

/** The parts of a published post that can be imported into the garage or a draft. */
export function extractPostContent({ text, attachments }: WallPost): PostContent {
  const content: PostContent = { text, garageAttachments: [], photoUrls: [], videoAttachments: [] };
  for (const { type, photo, video, ...kinds } of attachments) {
    if (type === 'photo' && photo) {
      const url = getFullPhotoUrl(photo);
      if (!url) continue;
      content.garageAttachments.push({ type, url });
      content.photoUrls.push(url);
    } else if (type === 'video' && video?.owner_id && video.id) {
      const vk_ref = `video${video.owner_id}_${video.id}`;
      const url = video.player || `https://${VK_DOMAIN}/${vk_ref}`;
      content.garageAttachments.push({ type, url });
      content.videoAttachments.push({ url, title: video.title, vk_ref });
    } else if (type === 'doc' || type === 'link') {
      const { url } = (kinds[type] ?? {}) as { url?: unknown };
      if (typeof url === 'string' && url) content.garageAttachments.push({ type, url });
    }
  }
  return content;
}

export const hasContent = ({ text, garageAttachments }: PostContent) =>
  text.trim() !== '' || garageAttachments.length > 0;

/** The source to name when the post is published again. */
export const getPostSource = (post: WallPost, authors: Authors) => ({
  sourceUrl: getWallPostUrl(getPostKey(post)),
  authorName: getAuthorInfo(post.from_id, authors).name,
});
