import { resolveUrl } from '@/core/api/mediaAddress';
import type { PostAttachment } from '@/records/posts/postFields';

export type PostMedia = {
  thumbnail?: string;
  /** Opened by a press; without it the tile can't be pressed. */
  full?: string;
  isVideo: boolean;
  /** In seconds. */
  duration?: number;
};

/** The photos and videos of a post. Photos without a URL are left out, videos aren't. */
export function postMedia(attachments: PostAttachment[]): PostMedia[] {
  return attachments
    .filter(({ type }) => type === 'photo' || type === 'video')
    .map(({ type, url, preview_url }) => ({
      thumbnail: resolveUrl(preview_url || url),
      full: resolveUrl(url || preview_url),
      isVideo: type === 'video',
    }))
    .filter(({ thumbnail, isVideo }) => thumbnail || isVideo);
}
