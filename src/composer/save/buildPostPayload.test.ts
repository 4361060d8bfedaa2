/*
 * Checks how composer input becomes the request body, from a plain post to one with every wall
 * option, a story alone, an advertisement and a blank own comment. The cases vary two shared
 * inputs by spreading them, so a change to either input reaches several cases. One body then runs
 * for each row of the table.
 */
import { newDraft } from '../draft/composerDraft';
import { buildPostPayload, type PostPayloadInput } from './buildPostPayload';

/**
 * The payload input has the editor options at its top level, while a draft nests them, so they are
 * taken out here and spread below.
 */
const { editorOptions, ...draft } = newDraft();
/**
 * The space and the line break around the text are there to be trimmed.
 */
const plain: PostPayloadInput = {
  ...draft,
  ...editorOptions,
  text: ' Ярмарка в субботу\n',
  targetId: '1',
  immediate: false,
  delaySeconds: 0,
  sourceTemplate: null,
  sourceGroupName: null,
};
/**
 * `includeSource` counts only together with a source URL, so both are set. The null advertiser
 * type must survive as null: it is spread over the default 'ip', which the advertisement case
 * below gets by leaving the type alone.
 */
const everyWallOption: PostPayloadInput = {
  ...plain,
  includeSource: true,
  sourceUrl: 'https://example.com/a',
  close_comments: true,
  autoCommentEnabled: true,
  auto_comment_text: 'Первый!',
  mute_notifications: true,
  signed: true,
  copyrightEnabled: true,
  copyright: ' https://example.com ',
  watermark_enabled: true,
  watermark_text: 'Двор',
  geo_lat: 55,
  geo_lng: 37,
  photo_layout: 'carousel',
  is_ad: true,
  ord_kktu_code: '1.1.1',
  ord_advertiser_type: null,
};
/**
 * Enabled but not alone; the story case adds `story_only` itself.
 */
const story = { ...plain.story, story_enabled: true, story_title: 'Смотрите' };

// Expected objects name only the fields that matter to their case. Switched-off options still
// carry texts in the first row, to show that the switch decides and not the text.
test.each<[string, PostPayloadInput, object]>([
  [
    'a plain post goes into the garage without surroundings',
    { ...plain, auto_comment_text: 'не отправлять', copyright: 'не отправлять' },
    {
      text: 'Ярмарка в субботу',
      channels: [
        {
          type: 'portal',
          target_id: '1',
          include_source: false,
          post_immediately: false,
          delay_seconds: 0,
        },
      ],
      auto_comment_text: null,
      copyright: null,
      watermark_text: null,
      is_ad: false,
    },
  ],
  [
    'a post with everything',
    everyWallOption,
    {
      channels: [expect.objectContaining({ include_source: true })],
      close_comments: true,
      auto_comment_text: 'Первый!',
      copyright: 'https://example.com',
      watermark_text: 'Двор',
      geo_lat: 55,
      photo_layout: 'carousel',
      is_ad: true,
      ord_kktu_code: '1.1.1',
      ord_advertiser_type: null,
      ord_self_promotion: false,
    },
  ],
  [
    'a story alone takes nothing along that only a wall post has',
    { ...everyWallOption, story: { ...story, story_only: true } },
    {
      channels: [expect.objectContaining({ include_source: false })],
      close_comments: false,
      mute_notifications: false,
      signed: false,
      auto_comment_text: null,
      copyright: null,
      geo_lat: null,
      geo_lng: null,
      photo_layout: null,
      watermark_enabled: null,
      watermark_text: null,
      is_ad: false,
      story_title: 'Смотрите',
    },
  ],
  [
    'an advertisement goes out without its story',
    { ...plain, is_ad: true, story },
    { story_enabled: false, story_title: null, ord_advertiser_type: 'ip' },
  ],
  [
    'a blank own comment still closes the others',
    { ...plain, autoCommentEnabled: true, auto_comment_text: ' ' },
    { close_comments: true, auto_comment_text: null, auto_comment_attachments: null },
  ],
])('%s', (_name, input, expected) => {
  const payload = buildPostPayload(input);
  expect(payload).toMatchObject(expected);
  // `toMatchObject` ignores extra keys, so this checks that a post without the ad mark lacks the
  // key altogether. `in` is needed because null is a valid value: with every option set the key is
  // present and null.
  expect('ord_advertiser_type' in payload).toBe(payload.is_ad);
});
