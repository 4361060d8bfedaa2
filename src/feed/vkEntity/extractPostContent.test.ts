/*
 * Checks what becomes of a post's attachments when it is split for the garage and for a draft.
 * Posts are built from small records and parsed by the real schema, so fields that a case omits
 * are filled in as for a reply from VK.
 */
import { describeLeftOut } from '@/post/attachmentKinds';
import { WallPostSchema } from '@/records/vk/vk';
import { vkPhoto } from '../../../service/vk/vkRecords';
import { extractPostContent } from './extractPostContent';

const photo = vkPhoto(-1, 'sea', 1);
/**
 * It has no `player`, so its address must be built from the owner and the id: -5 and 3 give
 * `video-5_3`.
 */
const video = { type: 'video', video: { id: 3, owner_id: -5, title: '', duration: 0 } };
const doc = { type: 'doc', doc: { url: 'https://example.com/a.pdf' } };
const poll = { type: 'poll', poll: { id: 4, owner_id: -5, question: 'Какой хлеб?' } };
const quoted = { id: 5, owner_id: -5, text: 'Ярмарка' };

// The last two columns are the sentences expected for the garage and for a draft; an empty one
// means that nothing was left out.
test.each([
  ['photos and videos go along', { attachments: [photo, video] }, '', ''],
  ['a file gets only into the garage', { attachments: [doc] }, '', 'Не перенесено: документ'],
  [
    'neither a poll nor a quoted post goes along',
    { attachments: [photo, poll], copy_history: [quoted] },
    'Не перенесено: репост, опрос',
    'Не перенесено: репост, опрос',
  ],
])('%s', (_, fields, garage, draft) => {
  const post = WallPostSchema.parse({ id: 1, owner_id: -1, text: 'Хлеб', ...fields });
  const { leftOut } = extractPostContent(post);
  expect([leftOut.garage, leftOut.draft].map(describeLeftOut)).toEqual([garage, draft]);
});

test('a video keeps the key without which others can’t attach it; its page needs none', () => {
  // The key must turn up in `vk_ref` and stay out of `url`.
  const hidden = { ...video, video: { ...video.video, access_key: 'key' } };
  const post = WallPostSchema.parse({ id: 1, owner_id: -1, attachments: [hidden] });
  expect(extractPostContent(post).videoAttachments).toEqual([
    { url: 'https://vk.com/video-5_3', title: '', vk_ref: 'video-5_3_key' },
  ]);
});
