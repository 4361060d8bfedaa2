import { VK_DOMAIN } from '@/core/vkHosts';
import type { VkAttachment, VkPhoto, VkPicture, VkSticker, VkVideo } from '@/records/vk/vk';

const SHOWN_WIDTH = 1080;
const PREVIEW_WIDTH = 720;
const STICKER_WIDTH = 128;

// VK lists the sizes of a photo from small to large: where it doesn't measure them, the last one is taken.

/** The widest picture within the limit, or the narrowest when all are wider. */
function findWidest(limit: number, pictures: VkPicture[]): VkPicture | undefined {
  const ordered = [...pictures].sort((a, b) => a.width - b.width);
  return ordered.findLast(({ width }) => width <= limit) ?? ordered[0];
}

export const getBestPhotoUrl = ({ sizes }: VkPhoto) => findWidest(SHOWN_WIDTH, sizes)?.url ?? '';

export function getFullPhotoUrl({ sizes }: VkPhoto): string {
  const area = ({ width, height }: VkPicture) => width * height;
  return [...sizes].sort((a, b) => area(a) - area(b)).at(-1)?.url ?? '';
}

/**
 * The address of the smallest picture that fills a square of so many pixels. VK's newer addresses list the sizes that
 * they offer in `as`, and choose one in `cs`; any other address stays as it is.
 */
export function fitPhotoUrl(address: string, pixels: number): string {
  const offered = /[?&]as=([^&]+)/.exec(address)?.[1];
  const chosen = /[?&]cs=(\d+)x(\d+)/.exec(address);
  if (!offered || !chosen) return address;
  const fitting = [...offered.matchAll(/(\d+)x(\d+)/g)]
    .map(([, width, height]): [number, number] => [Number(width), Number(height)])
    .filter(([width, height]) => Math.min(width, height) >= pixels && width < Number(chosen[1]))
    .sort(([one], [other]) => one - other)[0];
  if (!fitting) return address;
  // A height of 0 leaves it to VK.
  const [width, height] = [fitting[0], chosen[2] === '0' ? 0 : fitting[1]];
  return address.replace(/([?&]cs=)[^&]*/, `$1${width}x${height}`);
}

export const getVideoThumbUrl = ({ image, first_frame }: VkVideo) =>
  findWidest(PREVIEW_WIDTH, image ?? first_frame ?? [])?.url ?? '';

export const extractPhotos = (attachments: VkAttachment[]): VkPhoto[] =>
  attachments.flatMap(({ type, photo }) => (type === 'photo' && photo) || []);

export const extractVideos = (attachments: VkAttachment[]): VkVideo[] =>
  attachments.flatMap(({ type, video }) => (type === 'video' && video) || []);

export function getStickerUrl({ sticker_id, ...sticker }: VkSticker): string {
  const images = sticker.images ?? sticker.images_with_background ?? [];
  const image = images.find(({ width }) => width === STICKER_WIDTH) ?? images.at(-1);
  if (image) return image.url;
  return sticker_id ? `https://${VK_DOMAIN}/sticker/1-${sticker_id}-${STICKER_WIDTH}` : '';
}

/** The video's page at VK, or null if its id is unknown. */
export const getVideoUrl = ({ owner_id, id }: VkVideo) =>
  owner_id && id ? `https://${VK_DOMAIN}/video${owner_id}_${id}` : null;
