import { resolveUrl } from '@/core/api/mediaAddress';
import type { PostAttachment } from '@/records/posts/postFields';

export type PostMedia = {
  thumbnail?: string;
  /** What a press shows; without it the tile takes none. */
  full?: string;
  isVideo: boolean;
  /** In seconds. */
  duration?: number;
};

/** The pictures and videos of a post; only a video stays without an address. */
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
