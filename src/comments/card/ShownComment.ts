import { resolveUrl } from '@/core/api/mediaAddress';
import { VK_DOMAIN } from '@/core/vkHosts';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { type PostMedia, postMedia } from '@/post/card/postMedia';
import type { PostAttachment } from '@/records/posts/postFields';
import type { VkAttachment, VkVideo, WallComment } from '@/records/vk/vk';
import type { PostCommentRecord, WallCommentRecord } from '@/records/vk/wallComments';
import { type Authors, getAuthorInfo } from '@/vk/authors';
import {
  extractPhotos,
  extractVideos,
  getBestPhotoUrl,
  getFullPhotoUrl,
  getStickerUrl,
} from '@/vk/pictures';

/** A comment as it is drawn, wherever it was read. */
export type ShownComment = {
  id: number;
  author: { id: number; name: string; avatar: string | null };
  /** In Unix seconds. */
  date: number;
  text: string;
  photos: PostMedia[];
  sticker: string;
  videos: VkVideo[];
  likes: number;
  /** The kinds of what can't be shown. */
  others: string[];
};

const SHOWN_KINDS = ['photo', 'video', 'sticker'];
const othersOf = (attachments: readonly { type: string }[]) =>
  attachments.map(({ type }) => type).filter((type) => !SHOWN_KINDS.includes(type));

export function ofThread(comment: Omit<WallComment, 'thread'>, authors: Authors): ShownComment {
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
    sticker: stickerOf(attachments),
    videos: extractVideos(attachments),
    likes: likes.count,
    others: othersOf(attachments),
  };
}

const stickerOf = (attachments: VkAttachment[]) =>
  attachments.flatMap(({ sticker }) => (sticker ? getStickerUrl(sticker) : [])).find(Boolean) ?? '';

export function ofFeed(comment: WallCommentRecord): ShownComment {
  const { comment_id, from_id, date, text, attachments } = comment;
  const name = `${comment.author_first_name} ${comment.author_last_name}`.trim();
  const sticker = attachments.find(({ type, preview_url }) => type === 'sticker' && preview_url);
  return {
    id: comment_id,
    author: { id: from_id, name: name || '?', avatar: comment.author_photo_url },
    date,
    text,
    photos: postMedia(attachments.filter(({ type }) => type === 'photo') as PostAttachment[]),
    sticker: resolveUrl(sticker?.preview_url) ?? '',
    videos: attachments
      .filter(({ type }) => type === 'video')
      .map(({ owner_id, video_id, vk_ref, title, preview_url }) => {
        const [, owner, id, access_key] =
          /^video(-?\d+)_(\d+)(?:_(\w+))?$/.exec(vk_ref ?? '') ?? [];
        const url = resolveUrl(preview_url);
        return {
          owner_id: owner_id ?? Number(owner ?? 0),
          id: video_id ?? Number(id ?? 0),
          access_key,
          title: title ?? '',
          duration: 0,
          image: url ? [{ url, width: 1, height: 1 }] : [],
        };
      }),
    likes: comment.likes_count,
    others: othersOf(attachments),
  };
}

export function ofPost(comment: PostCommentRecord): ShownComment {
  const { comment_id, from_id, date, text, photos, sticker_url, likes } = comment;
  return {
    id: comment_id,
    author: { id: from_id, name: comment.author_name || '?', avatar: comment.author_photo_url },
    date,
    text,
    photos: photos.map((url) => {
      const address = resolveUrl(url);
      return { thumbnail: address, full: address, isVideo: false };
    }),
    sticker: resolveUrl(sticker_url) ?? '',
    videos: [],
    likes,
    others: [],
  };
}

export const pageOf = (id: number) =>
  `https://${VK_DOMAIN}/${id > 0 ? `id${id}` : `club${Math.abs(id)}`}`;

const refOf = ({ owner_id, id, access_key }: VkVideo) =>
  ['video', owner_id, '_', id, access_key && `_${access_key}`].filter(Boolean).join('');

export const videoAddress = ({ owner_id, id }: VkVideo) =>
  owner_id && id ? `https://${VK_DOMAIN}/video${owner_id}_${id}` : null;

export type CommentPart = 'text' | 'photos' | 'videos' | 'all';

/** What of a comment a new post can begin with. */
export function findUsableParts({
  text,
  photos,
  videos,
}: ShownComment): Record<CommentPart, boolean> {
  const parts = [text.trim() !== '', photos.length > 0, videos.some(videoAddress)] as const;
  return {
    text: parts[0],
    photos: parts[1],
    videos: parts[2],
    all: parts.filter(Boolean).length > 1,
  };
}

export function draftOf(
  { text, photos, videos, author }: ShownComment,
  what: CommentPart,
): CreativityDraft {
  const takes = (part: CommentPart) => what === part || what === 'all';
  const handed = videos.flatMap((video) => {
    const url = videoAddress(video);
    return url ? { url, title: video.title, vk_ref: refOf(video) } : [];
  });
  return {
    text: takes('text') ? text : '',
    attachments: takes('photos') ? photos.flatMap(({ full }) => full ?? []) : [],
    ...(takes('videos') && handed.length > 0 && { videoAttachments: handed }),
    sourceUrl: pageOf(author.id),
    authorName: author.name,
  };
}
