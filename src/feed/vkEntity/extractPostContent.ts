/*
 * Sorts the parts of a VK post by where they can go. The garage takes photos, videos, documents
 * and links as one list, while a draft takes photos and videos in separate lists. One pass over
 * the attachments fills these lists and notes for both targets what didn't fit.
 */
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import type { WallPost } from '@/records/vk/vk';
import { type Authors, getAuthorInfo } from '@/vk/authors';
import { getFullPhotoUrl, getVideoUrl } from '@/vk/pictures';
import { getWallAttachmentRef } from '@/vk/wallAttachments';
import { getPostKey, getWallPostUrl } from '@/vk/wallPost';

type GarageAttachment = { type: 'photo' | 'video' | 'doc' | 'link'; url: string };

type PostContent = {
  text: string;
  garageAttachments: GarageAttachment[];
  photoUrls: string[];
  videoAttachments: NonNullable<CreativityDraft['videoAttachments']>;
  /** What can't be imported into the garage, and what can't into a draft. */
  leftOut: Record<'garage' | 'draft', { type: string }[]>;
};

/** The parts of a published post that can be imported into the garage or a draft. */
export function extractPostContent({ text, attachments, copy_history }: WallPost): PostContent {
  // A quoted post is never imported, so it starts off both lists of left-out things.
  const quoted = copy_history.map(() => ({ type: 'wall' }));
  // The garage gets a copy of the list. With one shared array, a document pushed as missing from
  // the draft would be reported as missing from the garage too.
  const content: PostContent = {
    ...{ text, garageAttachments: [], photoUrls: [], videoAttachments: [] },
    leftOut: { garage: [...quoted], draft: quoted },
  };
  const { leftOut } = content;
  for (const attachment of attachments) {
    const { type, photo, video, ...kinds } = attachment;
    // The details of an attachment lie under the name of its type: for a `doc` the address is read
    // from `doc.url`. It is unchecked here, hence `unknown`.
    const { url: address } = (kinds[type] ?? {}) as { url?: unknown };
    const photoUrl = type === 'photo' && photo && getFullPhotoUrl(photo);
    const videoUrl = type === 'video' && video && (video.player || getVideoUrl(video));
    const vk_ref = getWallAttachmentRef(attachment);
    if (photoUrl) {
      content.garageAttachments.push({ type, url: photoUrl });
      content.photoUrls.push(photoUrl);
    } else if (videoUrl && vk_ref) {
      content.garageAttachments.push({ type, url: videoUrl });
      content.videoAttachments.push({ url: videoUrl, title: video.title, vk_ref });
    } else {
      // Reached by other kinds, and by photos and videos lacking an address or reference. A
      // document with an address is noted as left out of the draft, yet goes into the garage; a
      // poll is noted for both.
      leftOut.draft.push({ type });
      const isTaken = (type === 'doc' || type === 'link') && typeof address === 'string' && address;
      if (isTaken) content.garageAttachments.push({ type, url: address });
      else leftOut.garage.push({ type });
    }
  }
  return content;
}

/**
 * Photos and videos are in the garage list as well, so checking that list covers the draft's
 * lists. Text of mere spaces doesn't count.
 */
export const hasContent = ({ text, garageAttachments }: PostContent) =>
  text.trim() !== '' || garageAttachments.length > 0;

/** The source to name when the post is published again. */
export const getPostSource = (post: WallPost, authors: Authors) => ({
  sourceUrl: getWallPostUrl(getPostKey(post)),
  authorName: getAuthorInfo(post.from_id, authors).name,
});
