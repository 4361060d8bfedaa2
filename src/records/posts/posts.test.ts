import { PostCreateSchema, PostReadSchema } from '@/records/posts/posts';
import { getIssues } from '@/testing/getIssues';

const channel = { type: 'portal', target_id: '5' };
const post = (changes = {}) => ({ text: 'Афиша', channels: [channel], ...changes });
const adWithStory = ['is_ad: Истории к рекламе — в следующей версии'];

test.each([
  [{ text: ' я ' }, []],
  [{ text: ' \n ' }, ['text: Post text must not be empty or whitespace-only']],
  [{ text: 'я'.repeat(65537) }, ['text: Post text must be at most 65536 characters']],
  [{ channels: [] }, ['channels: At least one channel is required']],
  [{ channels: [{ ...channel, delay_seconds: 0 }] }, []],
  [{ is_ad: true }, []],
  [{ story_enabled: true }, []],
  [{ is_ad: true, story_enabled: true }, adWithStory],
  [{ is_ad: true, story_only: true }, adWithStory],
  [{ ord_delete_at: '2026-03-04T12:00:00+03:00' }, []],
])('the post with %j gives %j', (changes, issues) => {
  expect(getIssues(PostCreateSchema, post(changes))).toEqual(issues);
});

test.each([{ target_id: '' }, { delay_seconds: -1 }, { type: 'wall' }])(
  'refuses a channel with %j',
  (changes) => {
    const channels = [{ ...channel, ...changes }];
    expect(PostCreateSchema.safeParse(post({ channels })).success).toBe(false);
  },
);

test('a reply reads missing lists as empty and missing revisions as missing', () => {
  const reply = PostReadSchema.parse({ text: 'Афиша' });
  expect(reply).toMatchObject({ vk_post_ids: [], stories: [], publish_errors: [] });
  expect(reply).not.toHaveProperty('garage_item_revisions');
});
