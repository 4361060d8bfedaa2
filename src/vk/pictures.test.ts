import { VkAttachmentSchema } from '@/records/vk/vk';
import { getBestPhotoUrl, getFullPhotoUrl, getVideoThumbUrl } from './pictures';

const sized = (widths: number[]) =>
  widths.map((width) => ({ url: `w${width}`, width, height: width }));
const photo = (widths: number[]) => ({ id: 1, owner_id: -1, sizes: sized(widths) });

test.each([
  [[807, 2560, 1280], 'w807', 'w2560'],
  [[1280], 'w1280', 'w1280'],
  [[], '', ''],
])('of photos %p wide, one is drawn and the largest opened', (widths, drawn, opened) => {
  expect([getBestPhotoUrl(photo(widths)), getFullPhotoUrl(photo(widths))]).toEqual([drawn, opened]);
});

test('a photo whose sizes VK doesn’t measure is not taken from the smallest', () => {
  const sizes = ['s', 'm', 'x'].map((url) => ({ url, width: 0, height: 0 }));
  const old = { id: 1, owner_id: -1, sizes };
  expect([getBestPhotoUrl(old), getFullPhotoUrl(old)]).toEqual(['x', 'x']);
});

test('a video shows its preview or else its first frame', () => {
  const video = (fields: object) =>
    VkAttachmentSchema.parse({ type: 'video', video: fields }).video as never;
  expect(getVideoThumbUrl(video({ first_frame: sized([320, 720, 800]) }))).toBe('w720');
  expect(getVideoThumbUrl(video({}))).toBe('');
});
