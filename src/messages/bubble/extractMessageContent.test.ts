import type { VkMessage } from '@/records/vk/vk';
import { extractMessageContent, getLinkCaption, readMedia } from './extractMessageContent';

const photo = (url: string) => ({
  type: 'photo',
  photo: {
    ...{ id: 1, owner_id: 7 },
    sizes: [
      { url: 'for the bubble', width: 604, height: 400, type: 'x' },
      { url, width: 1280, height: 850, type: 'z' },
    ],
  },
});

test('a message gives its texts and what it carries, forwarded ones after its own; what is unknown is left', () => {
  const message: Pick<VkMessage, 'text' | 'attachments' | 'fwd_messages'> = {
    text: 'Смотрите',
    attachments: [
      photo('own'),
      { type: 'video', video: { id: 3, owner_id: -5, title: '', duration: 0 } },
      { type: 'doc', doc: { title: 'Без адреса' } },
      { type: 'hologram', hologram: 'beam' },
    ],
    fwd_messages: [
      { from_id: 7, text: '', attachments: [photo('forwarded')] },
      {
        from_id: 7,
        text: 'Вкусно',
        attachments: [{ type: 'link', link: { url: 'https://example.com' } }],
      },
    ],
  };
  expect(extractMessageContent(message)).toEqual({
    text: 'Смотрите\n\nВкусно',
    attachments: [
      { type: 'photo', url: 'own' },
      { type: 'video', url: 'https://vk.com/video-5_3' },
      { type: 'photo', url: 'forwarded' },
      { type: 'link', url: 'https://example.com' },
    ],
    photoUrls: ['own', 'forwarded'],
    leftOut: [expect.objectContaining({ type: 'doc' })],
  });
});

test.each([
  [{ title: 'vk.com/support' }, 'evil.example', '(evil.example)'],
  [{ title: 'Афиша', caption: 'evil.example' }, 'www.evil.example', 'evil.example'],
  [{}, 'evil.example', ''],
])('a link card %j to %s names its site: %s', (link, host, caption) => {
  const card = readMedia({ type: 'link', link: { ...link, url: `https://${host}/a` } });
  expect(getLinkCaption(card)).toBe(caption);
});
