import { type ComposerDraft, newDraft } from '../draft/composerDraft';
import { composerOptions, isSet, type OptionKey, withoutOption } from './composerOptions';

const full: ComposerDraft = {
  ...newDraft(),
  attachments: [{ type: 'photo', url: 'a.jpg' }],
  timerEnabled: true,
  scheduleText: 'каждый день',
  editorOptions: {
    ...newDraft().editorOptions,
    copyright: 'https://example.com',
    is_ad: true,
    close_comments: true,
    auto_comment_attachments: [{ type: 'video', url: 'a.mp4' }],
    mute_notifications: true,
    signed: true,
    watermark_enabled: false,
    geo_lat: 0,
    geo_lng: 0,
    story: { ...newDraft().editorOptions.story, story_enabled: true, story_title: 'Афиша' },
  },
};
const keys = Object.keys(composerOptions) as OptionKey[];

test.each(keys)('switching %s off clears that option alone', (key) => {
  expect(keys.filter((each) => isSet(newDraft(), each))).toEqual([]);
  const left = withoutOption(full, key);
  expect(keys.filter((each) => !isSet(left, each))).toEqual([key]);
  expect(left).toMatchObject({
    attachments: full.attachments,
    dateStr: full.dateStr,
    editorOptions: { story: { story_title: 'Афиша' } },
  });
});
