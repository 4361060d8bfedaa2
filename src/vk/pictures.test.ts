import { VkAttachmentSchema } from '@/records/vk/vk';
import { fitPhotoUrl, getBestPhotoUrl, getFullPhotoUrl, getVideoThumbUrl } from './pictures';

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

const offered = 'https://vk.test/a.jpg?quality=95&as=32x21,240x160,360x240,2560x1707&from=bu&cs=';
test.each([
  ['the smallest that fills it', `${offered}2560x1707`, `${offered}360x240`],
  ['its height left to VK', `${offered}2560x0`, `${offered}360x0`],
  ['none larger than the chosen one', `${offered}240x160`, `${offered}240x160`],
  ['an address without a choice', 'https://vk.test/a.jpg', 'https://vk.test/a.jpg'],
  ['an address of another kind', 'https://a.test/?as=50%&cs=9x9', 'https://a.test/?as=50%&cs=9x9'],
])('a tile of 200 pixels takes %s', (_, address, fitting) => {
  expect(fitPhotoUrl(address, 200)).toBe(fitting);
});
