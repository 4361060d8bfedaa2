/*
 * Checks what a comment passes on to a new post, and what it reports as left behind. The comments
 * go through the real reader and converter first, so a change in either can fail these tests too.
 */
import { readWallComment } from '@/records/vk/wallComments';
import { collectToasts } from '@/testing/testGarage';
import { createDraftFromComment, findUsableParts } from './createDraftFromComment';
import { convertRecentComment } from './ShownComment';

/**
 * The author -5 is a community, hence the /club5 address expected below. The cast is for the
 * reader's possible empty result.
 */
const shown = (...attachments: object[]) => {
  const comment = readWallComment({ comment_id: 1, post_id: 2, from_id: -5, attachments });
  return convertRecentComment(comment as NonNullable<typeof comment>);
};

test('a video goes into a new post only by the reference that the service gives', () => {
  const named = { type: 'video', owner_id: -1, video_id: 2, title: 'Закат' };
  // An owner and an id alone are not enough.
  expect(findUsableParts(shown(named)).videos).toBe(false);
  const comment = shown(named, { type: 'video', vk_ref: 'video-1_3_key', title: 'Рассвет' });
  expect(createDraftFromComment(comment, 'videos')).toMatchObject({
    text: '',
    videoAttachments: [{ title: 'Рассвет', vk_ref: 'video-1_3_key' }],
    sourceUrl: expect.stringMatching(/\/club5$/),
  });
});

test('what of a comment does not get into the new post is named', () => {
  const toasts = collectToasts();
  const [photo, ...others] = ['photo', 'doc', 'link'].map((type) => ({ type, url: '/a.jpg' }));
  const comment = { ...shown(photo ?? {}, ...others), text: 'Смета: https://example.com/a' };
  // Both drafts are accepted but one message is expected: choosing only the photos reports
  // nothing, and "all" names the document but not the link.
  for (const part of ['photos', 'all'] as const) {
    createDraftFromComment(comment, part).onAccepted?.();
  }
  expect(toasts).toEqual(['Не перенесено: документ']);
});
