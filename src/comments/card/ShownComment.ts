/*
 * Converts comment records of three different shapes into the one shape that the card, the drafts
 * for new posts and the deletion sheet read. Each converter fills every field, with an empty
 * string, an empty list or zero where its record has nothing, so the readers need no checks for
 * the source. Kinds of attachments that the card can't draw are kept by name, so that they can
 * still be mentioned.
 */
import { resolveUrl } from '@/core/api/mediaAddress';
import { type PostMedia, postMedia } from '@/post/card/postMedia';
import type { PostAttachment } from '@/records/posts/postFields';
import type { VkAttachment, VkVideo, WallComment } from '@/records/vk/vk';
import type { PostCommentRecord, WallCommentRecord } from '@/records/vk/wallComments';
import { type Authors, getAuthorInfo } from '@/vk/authors';
import { extractPhotos, getBestPhotoUrl, getFullPhotoUrl, getStickerUrl } from '@/vk/pictures';
import { getWallAttachmentRef } from '@/vk/wallAttachments';

/** A comment as `CommentCard` shows it. The functions below convert the records of three APIs. */
export type ShownComment = {
  /**
   * Not enough to tell comments of different walls apart; getCommentKey joins it with the wall's
   * owner.
   */
  id: number;
  /**
   * The id is negative for a community, as usual in VK: -5 is the community 5.
   */
  author: { id: number; name: string; avatar: string | null };
  /** In Unix seconds. */
  date: number;
  text: string;
  photos: PostMedia[];
  /**
   * Empty when there is no sticker, never null; the card tests for exactly that.
   */
  sticker: string;
  /** Those with a `vk_ref` can be attached to a new post. */
  videos: (VkVideo & { vk_ref?: string | null })[];
  likes: number;
  /** VK's types of the attachments that can't be shown. */
  otherKinds: string[];
};

/** Stands on the card of an author without a name. */
export const NO_NAME = '?';

/**
 * Goes by type alone and keeps duplicates: photo, doc, doc gives ['doc', 'doc'].
 */
const SHOWN_KINDS = ['photo', 'video', 'sticker'];
const getOtherKinds = (attachments: readonly { type: string }[]) =>
  attachments.map(({ type }) => type).filter((type) => !SHOWN_KINDS.includes(type));

/**
 * For comments as VK returns them, where the author is only an id and the name and avatar are
 * looked up in `authors`. Photos without a full-size address are dropped, since they could be
 * neither opened nor attached to a post.
 */
export function convertVkComment(
  comment: Omit<WallComment, 'thread'>,
  authors: Authors,
): ShownComment {
  const { id, from_id, date, text, attachments, likes } = comment;
  return {
    id,
    author: { id: from_id, ...getAuthorInfo(from_id, authors) },
    date,
    text,
    photos: extractPhotos(attachments)
      .map((photo) => ({
        thumbnail: getBestPhotoUrl(photo),
        full: getFullPhotoUrl(photo),
        isVideo: false,
      }))
      .filter(({ full }) => full !== ''),
    sticker: extractStickerUrl(attachments),
    videos: attachments.flatMap((attachment) =>
      attachment.video ? { ...attachment.video, vk_ref: getWallAttachmentRef(attachment) } : [],
    ),
    likes: likes.count,
    otherKinds: getOtherKinds(attachments),
  };
}

/**
 * Takes the first sticker with a non-empty address.
 */
const extractStickerUrl = (attachments: VkAttachment[]) =>
  attachments.flatMap(({ sticker }) => (sticker ? getStickerUrl(sticker) : [])).find(Boolean) ?? '';

export function convertRecentComment(comment: WallCommentRecord): ShownComment {
  const { comment_id, from_id, date, text, attachments } = comment;
  // Trimming covers a missing half: "Анна" and "" give "Анна", and two empty names give "", which
  // becomes NO_NAME below.
  const name = `${comment.author_first_name} ${comment.author_last_name}`.trim();
  // A sticker without an address is passed over, so that a later one that has it can be found.
  const sticker = attachments.find(({ type, preview_url }) => type === 'sticker' && preview_url);
  return {
    id: comment_id,
    author: { id: from_id, name: name || NO_NAME, avatar: comment.author_photo_url },
    date,
    text,
    photos: postMedia(attachments.filter(({ type }) => type === 'photo') as PostAttachment[]),
    sticker: resolveUrl(sticker?.preview_url) ?? '',
    videos: attachments
      .filter(({ type }) => type === 'video')
      .map(({ owner_id, video_id, vk_ref, title, preview_url }) => {
        const url = resolveUrl(preview_url);
        // Fills up the shape of a VK video: absent ids and the duration become 0, and the only
        // preview gets a nominal size of 1 by 1. Without an address the list of images is empty.
        return {
          owner_id: owner_id ?? 0,
          id: video_id ?? 0,
          vk_ref,
          title: title ?? '',
          duration: 0,
          image: url ? [{ url, width: 1, height: 1 }] : [],
        };
      }),
    likes: comment.likes_count,
    otherKinds: getOtherKinds(attachments),
  };
}

/**
 * For records that hold plain photo addresses. Videos and other kinds stay empty, so such a
 * comment never offers its videos for a new post.
 */
export function convertPostComment(comment: PostCommentRecord): ShownComment {
  const { comment_id, from_id, date, text, photos, sticker_url, likes } = comment;
  return {
    id: comment_id,
    author: { id: from_id, name: comment.author_name || NO_NAME, avatar: comment.author_photo_url },
    date,
    text,
    photos: photos.map((url) => {
      // The record has one address per photo, so the tile and the full view share it.
      const fullUrl = resolveUrl(url);
      return { thumbnail: fullUrl, full: fullUrl, isVideo: false };
    }),
    sticker: resolveUrl(sticker_url) ?? '',
    videos: [],
    likes,
    otherKinds: [],
  };
}
