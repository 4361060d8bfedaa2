/*
 * Tests the defaults and limits of posts in VK's queue and of their approval, starting from a post
 * with only its required fields.
 */
import { ApproveRequestSchema, ApproveResponseSchema, VkPostSchema } from './vkQueue';

const post = { vk_id: 1, owner_id: -5, source: 'suggested' };

test('a post of VK reads with its defaults, and no longer than VK allows', () => {
  expect(VkPostSchema.parse(post)).toEqual({
    ...post,
    text: '',
    attachments: [],
    date: null,
    group_name: '',
    group_id: '',
    from_id: 0,
    from_name: '',
    from_photo: '',
  });
  // One character over the limit of 16384.
  expect(VkPostSchema.safeParse({ ...post, text: 'я'.repeat(16385) }).success).toBe(false);
});

test('a story goes with an approved post only with a picture', () => {
  expect(ApproveRequestSchema.parse({ story: { photo_url: 'a' } }).story).toMatchObject({
    link_text: 'read',
  });
  // An empty `photo_url` fails the whole approval, rather than dropping the story.
  expect(ApproveRequestSchema.safeParse({ story: { photo_url: '' } }).success).toBe(false);
  expect(ApproveResponseSchema.parse({})).toMatchObject({
    ok: true,
    scheduled: false,
    story: null,
  });
});
