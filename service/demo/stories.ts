/*
 * Describes a few stories by their age in hours and turns them into records in the shape of
 * StoryReadSchema. Times are counted back from the moment of the call, so each story keeps its age
 * and its state whenever the demo starts. Most of the statistics are fractions of the views.
 */
import type { z } from 'zod';
import type { StoryReadSchema } from '@/records/posts/story';
import { picture, type Scene } from '../pictures/pictures';
import { KITCHEN, SHELTER, TOWN } from './communities';

const HOUR = 3_600_000;

type DemoStory = {
  group: number;
  title: string | null;
  /**
   * The two arguments that open the call to `picture`; without them the story has no photo and
   * `photo_url` is null.
   */
  scene?: [Scene, number];
  /** In hours. */
  ago: number;
  /** Hours after the publication. */
  deleted?: number;
  views: number;
  /** Presses on the story's link; undefined without a link. */
  links?: number;
  /**
   * Id of a post on the same group's wall. 1200 and 1217 are the ids that demoWalls gives to the
   * two oldest posts of a wall.
   */
  post?: number;
};

/**
 * The position in this list decides `vk_story_id`, so a story inserted in the middle shifts the
 * ids of those after it. Append new ones.
 */
const stories: DemoStory[] = [
  {
    group: TOWN,
    title: 'Закат сегодня смотрим с маяка',
    scene: ['sea', 2],
    ago: 3,
    views: 412,
    links: 37,
    post: 1200,
  },
  { group: TOWN, title: null, scene: ['town', 3], ago: 21, views: 986 },
  {
    group: TOWN,
    title: 'Субботник переносится',
    scene: ['hills', 2],
    ago: 50,
    deleted: 2,
    views: 64,
  },
  {
    group: TOWN,
    title:
      'Паромы до островов ходят по новому расписанию, а билеты теперь продают и на пирсе, и в кассе вокзала',
    scene: ['sea', 7],
    ago: 24 * 4,
    views: 2310,
    links: 148,
    post: 1217,
  },
  { group: TOWN, title: 'Концерт на набережной', ago: 24 * 12, views: 1540 },
  { group: KITCHEN, title: 'Борщ за час', scene: ['soup', 1], ago: 6, views: 1280, links: 96 },
  {
    group: KITCHEN,
    title: 'Пирог недели',
    scene: ['pie', 4],
    ago: 24 * 3,
    views: 3105,
    links: 214,
  },
  { group: SHELTER, title: 'Муся ищет дом', scene: ['cat', 5], ago: 24 * 9, views: 730, links: 88 },
];

const on = (count: number) => ({ count, state: 'on' });

/** Active, expired and deleted stories. */
export const demoStories = (): z.input<typeof StoryReadSchema>[] =>
  stories.map(({ group, title, scene, ago, deleted, views, links, post }, index) => {
    const published = Date.now() - ago * HOUR;
    // Counts from the publication, not from now. A story with `ago` 50 and `deleted` 2 was deleted
    // 48 hours ago, and its expiry at 24 hours has passed too; one with `ago` 21 has three hours
    // left.
    const hoursLater = (hours: number) => new Date(published + hours * HOUR).toISOString();
    // With 412 views this gives 1 reply, 5 answers, 3 shares and 2 subscribers after rounding. The
    // tests for `post`, `deleted` and `links` are by truth, so a 0 there counts as absent.
    return {
      group_id: String(group),
      vk_owner_id: -group,
      vk_story_id: 456238900 + index,
      kind: post ? 'companion' : 'pure',
      vk_post_id: post ? `-${group}_${post}` : null,
      title,
      photo_url: scene ? picture(...scene, 540, 960) : null,
      published_at: hoursLater(0),
      expires_at: hoursLater(24),
      deleted_at: deleted ? hoursLater(deleted) : null,
      stats: {
        views: on(views),
        replies: on(Math.round(views / 300)),
        answer: on(Math.round(views / 90)),
        shares: on(Math.round(views / 120)),
        subscribers: on(Math.round(views / 250)),
        // VK hides this figure for small communities.
        bans: { count: null, state: 'hidden' },
        open_link: links ? on(links) : { count: null, state: 'off' },
      },
    };
  });
