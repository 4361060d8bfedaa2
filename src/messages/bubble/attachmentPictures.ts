import type { VkPicture, VkSticker, VkVideo } from '@/records/vk/vk';

const STICKER_WIDTH = 128;
const VIDEO_WIDTH = 320;

const findSize = (sizes: readonly VkPicture[], types: string[]) =>
  (sizes.find(({ type }) => type && types.includes(type)) ?? sizes.at(-1))?.url;

type WithSizes = { sizes: readonly VkPicture[] };

/** A size that is large enough for a bubble. The viewer and new posts take `getFullPhotoUrl`. */
export const photoAddress = ({ sizes }: WithSizes) => findSize(sizes, ['x', 'y']);

export const storyAddress = ({ sizes }: WithSizes) => findSize(sizes, ['x']);

export function videoPreview({ image, preview, first_frame = [] }: VkVideo): string | undefined {
  const pictures = image ?? preview?.photo.sizes ?? first_frame;
  return (pictures.find(({ width }) => width >= VIDEO_WIDTH) ?? pictures.at(-1))?.url;
}

export function stickerAddress({ images = [] }: VkSticker): string | undefined {
  return (images.find(({ width }) => width === STICKER_WIDTH) ?? images[0])?.url;
}
