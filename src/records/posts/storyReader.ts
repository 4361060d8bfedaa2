/*
 * Reads stories, previews, results and viewers with `recordReader` instead of zod. Each reader
 * first asks whether the data is such a record at all and gives undefined if not; then it fills
 * the gaps from its table of defaults. The zod schemas are imported only as types, so they aren't
 * loaded.
 */
import { recordReader, textOrNull } from '@/records/recordReader';
import type {
  Story,
  StoryPreviewResponse,
  StoryPublishResult,
  StoryStat,
  StoryStats,
  StoryViewer,
} from './story';

const readCounter = recordReader<StoryStat>(() => true, { count: null, state: 'off' });
/**
 * A counter that is no object, or is missing, reads as switched off.
 */
const counter = (value: unknown): StoryStat => readCounter(value) ?? { count: null, state: 'off' };
const readStats = recordReader<StoryStats>(() => true, {
  views: counter,
  replies: counter,
  answer: counter,
  shares: counter,
  subscribers: counter,
  bans: counter,
  open_link: counter,
});

export const readStory = recordReader<Story>(({ id, kind }) => id && kind, {
  id: '',
  created_at: '',
  updated_at: '',
  is_deleted: false,
  group_id: '',
  vk_owner_id: 0,
  vk_story_id: 0,
  kind: 'pure',
  garage_item_id: textOrNull,
  vk_post_id: null,
  title: null,
  link_text: null,
  link_url: null,
  photo_url: null,
  published_at: '',
  expires_at: '',
  // Anything but an object falls back to `readStats({})`, which calls `counter` for every field
  // and so can't be undefined; hence the cast.
  stats: (stats) => (readStats(stats) ?? readStats({})) as StoryStats,
  stats_updated_at: null,
  deleted_at: null,
  delete_reason: null,
  access_key: null,
  vk_url: '',
});

/**
 * An empty picture is falsy, so such a reply counts as no preview.
 */
export const readStoryPreview = recordReader<StoryPreviewResponse>(
  ({ image_base64 }) => image_base64,
  { image_base64: '', width: 540, height: 960 },
);

/** Reads the outcome of a story. One that has an id but no status counts as published. */
export const readStoryResult = recordReader<StoryPublishResult>(
  ({ ok, story_id }) => ok !== undefined || story_id,
  {
    group_id: '',
    // Also called when `ok` is missing; only an explicit false is a failure.
    ok: (ok) => ok !== false,
    story_id: null,
    owner_id: null,
    error: null,
    hint: null,
    code: null,
    link_dropped: false,
  },
);

export const readStoryViewer = recordReader<StoryViewer>(({ user_id }) => user_id, {
  user_id: 0,
  first_name: '',
  last_name: '',
  photo_100: null,
  is_liked: false,
});
