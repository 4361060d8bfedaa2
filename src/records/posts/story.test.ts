/*
 * Tests which picture and link addresses a story request accepts, and what becomes of empty or
 * missing values. Each case changes one field of the valid request that `story` builds.
 */
import { StoryPreviewResponseSchema, StoryUploadRequestSchema } from '@/records/posts/story';
import { getIssues } from '@/testing/getIssues';

const story = (changes = {}) => ({ group_id: '5', photo_url: '/uploads/a.jpg', ...changes });
const photo = 'photo_url: photo_url must be http(s) or /uploads/<file>';
const link = 'link_url: link_url must be http(s)';

test.each([
  [{}, []],
  [{ photo_url: 'https://example.com/a..b.jpg' }, []],
  [{ photo_url: '/uploads/../a.jpg' }, [photo]],
  [{ photo_url: '/uploads/a\\b.jpg' }, [photo]],
  [{ photo_url: 'HTTPS://example.com/a.jpg' }, [photo]],
  [{ photo_url: 'uploads/a.jpg' }, [photo]],
  [{ link_url: 'http://пример.рф/афиша?день=1' }, []],
  [{ link_url: 'ftp://example.com' }, [link]],
  [{ link_url: 'https://' }, [link]],
])('the request with %j gives %j', (changes, issues) => {
  expect(getIssues(StoryUploadRequestSchema, story(changes))).toEqual(issues);
});

test('an empty link counts as none, an absent one stays absent', () => {
  expect(StoryUploadRequestSchema.parse(story({ link_url: '' })).link_url).toBeNull();
  expect(StoryUploadRequestSchema.parse(story())).not.toHaveProperty('link_url');
  expect(StoryUploadRequestSchema.safeParse(story({ photo_url: '' })).success).toBe(false);
  expect(
    StoryUploadRequestSchema.safeParse(story({ photo_url: `https://${'a'.repeat(2041)}` })).success,
  ).toBe(false);
  expect(StoryPreviewResponseSchema.parse({ image_base64: '' })).toMatchObject({
    width: 540,
    height: 960,
  });
});
