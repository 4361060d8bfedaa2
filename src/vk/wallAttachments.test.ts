import type { VkAttachment } from '@/records/vk/vk';
import { buildWallEditAttachments, getWallAttachmentRef } from './wallAttachments';

const media = (type: string, id: unknown, more: object = {}) =>
  ({ type, [type]: { owner_id: -1, id, ...more } }) as VkAttachment;
const link = (url: string) => ({ type: 'link', link: { url } }) as VkAttachment;
const [a, b, poll] = [media('photo', 1), media('photo', 2, { access_key: 'k' }), media('poll', 7)];

test.each<[string, VkAttachment, string | undefined]>([
  ['a photo with its key', b, 'photo-1_2_k'],
  ['a key that would break the list', media('photo', 2, { access_key: 'k,1' }), undefined],
  ['an empty key', media('photo', 2, { access_key: '' }), 'photo-1_2'],
  ['a number in words', media('video', '5'), 'video-1_5'],
  ['0123', media('photo', '0123'), undefined],
  ['1.5', media('photo', 1.5), undefined],
  ['a negative number', media('photo', -5), undefined],
  ['nobody’s', media('photo', 5, { owner_id: 0 }), undefined],
  ['no record', { type: 'photo' }, undefined],
  ['a link', link('HTTPS://a.ru/b?c'), 'HTTPS://a.ru/b?c'],
  ['a link with a comma', link('https://a.ru/b,c'), undefined],
  ['another scheme', link('ftp://a.ru'), undefined],
])('the reference of %s', (_, attachment, reference) => {
  expect(getWallAttachmentRef(attachment)).toBe(reference);
});

const twoLinks = [a, link('https://a.ru'), link('https://b.ru')];
const LOSS = 'loss';

test.each<[string, VkAttachment[], string[], string | undefined]>([
  ['nothing at all', [], [], undefined],
  ['one removed, one added', [a, poll, b], ['photo-1_2_k', 'new'], 'poll-1_7,photo-1_2_k,new'],
  ['another order', [a, b], ['photo-1_2_k', 'photo-1_1'], 'photo-1_1,photo-1_2_k'],
  ['all removed', [a, b], [], ''],
  ['only added', [], ['x', 'y'], 'x,y'],
  ['one twice', [a, b], ['photo-1_1', 'photo-1_1'], 'photo-1_1,photo-1_1'],
  ['two links left alone', twoLinks, ['photo-1_1'], undefined],
  ['two links, a photo removed', twoLinks, [], LOSS],
  ['one without a reference, a photo added', [a, { type: 'odd' }], ['photo-1_1', 'x'], LOSS],
])('what an edit sends: %s', (_, loaded, edited, sent) => {
  const build = () => buildWallEditAttachments(loaded, edited);
  if (sent === LOSS) expect(build).toThrow('без потери');
  else expect(build()).toEqual(sent === undefined ? {} : { attachments: sent });
});
