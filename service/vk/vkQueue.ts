/*
 * Serves the posts that wait in VK from one array per account, whose entries are changed in place.
 * A post leaves the array by deletion, by approval without a date, which puts it on the wall, or
 * by a move to the garage; approval with a date keeps it there and turns it into a postponed one.
 * The routes read the body first, then find the post and make their checks, and only then change
 * anything, so a request refused by these checks leaves the queue as it was.
 */
import { z } from 'zod';
import type { PostAttachment } from '@/records/posts/postFields';
import { StoryLinkTextSchema, type StoryPublishResult } from '@/records/posts/story';
import { type Family, readBody, refuse } from '../family';
import { addItem } from '../garage/garageItems';
import { getSettings } from '../settings';
import { withValues } from '../variables';
import { type Account, perAccount } from '../world';
import { attachmentsAtVk } from './attachments';
import { addPost, getVk } from './getVk';
import { uploadStory } from './stories';
import { unixTime } from './vkRecords';

/**
 * A post that a visitor suggests to community 5 has owner_id -5 and group_id '5'. from_id is its
 * author, who becomes the signer if the post is approved with a signature.
 */
export type QueuedPost = {
  vk_id: number;
  owner_id: number;
  text: string;
  attachments: PostAttachment[];
  date: string;
  source: 'suggested' | 'postponed';
  group_name: string;
  group_id: string;
  from_id: number;
  from_name: string;
  from_photo: string;
  marked_as_ads?: boolean;
};

/** Posts that wait in VK: suggested by visitors, or postponed. */
export const getQueue = perAccount(({ data }) => (data.vkQueue ?? []) as QueuedPost[]);

const text = z.string().max(16384);
/**
 * Anchored at the start only, so 'photo-12_34' passes and so does the same reference with an
 * access key behind it.
 */
const references = z.array(z.string().regex(/^(photo|video|doc|poll|market)-?\d+_\d+/));

/**
 * A field left out keeps its old value, and null is not accepted, unlike in Approval and Move,
 * where null means the same as leaving the field out.
 */
const Change = z.object({
  text: text.optional(),
  publish_date: z.int().optional(),
  attachments: references.optional(),
  signed: z.boolean().optional(),
});

const Approval = z.object({
  publish_date: z.int().nullish(),
  signed: z.boolean().nullish(),
  text: text.nullish(),
  attachments: references.nullish(),
  story: z
    .object({
      text: z.string(),
      attachments: z.array(z.unknown()),
      title: z.string().max(120).nullish(),
      link_text: StoryLinkTextSchema.default('read'),
      photo_url: z.string().min(1).max(2048),
    })
    .nullish(),
});

/**
 * Attachments may be references or whole objects. The loose object keeps fields that it doesn't
 * declare, without which the objects would arrive empty.
 */
const Move = z.object({
  kind: z.enum(['postponed', 'suggested']),
  text: text.nullish(),
  attachments: z
    .array(z.union([z.string(), z.looseObject({})]))
    .max(10)
    .nullish(),
  scheduled_at: z.int().nullish(),
  signed: z.boolean().nullish(),
});

/**
 * Connected groups are read at each call, so posts of a disconnected community vanish from the
 * lists but stay in the queue and return once it is connected again.
 */
export const waiting = (account: Account, source: QueuedPost['source'], group_id?: string) => {
  const connected = getSettings(account).groups.map((group) => group.group_id);
  return getQueue(account).filter(
    (post) =>
      post.source === source &&
      connected.includes(post.group_id) &&
      (!group_id || post.group_id === group_id),
  );
};

type Path = { owner: string; id: string };

/**
 * Compared as strings because both parts come from the path: '-5' and '12' find the post with
 * owner_id -5 and vk_id 12.
 */
const find = (account: Account, { owner, id }: Path) =>
  getQueue(account).find((post) => String(post.owner_id) === owner && String(post.vk_id) === id);

const findOrRefuse = (account: Account, path: Path) =>
  find(account, path) ?? refuse(404, 'Поста больше нет в ВК');

/**
 * The post must still be in the queue, as indexOf would otherwise give -1 and splice would take
 * the last post. Callers pass an entry that they have just found, with no await in between.
 */
function remove(account: Account, post: QueuedPost) {
  const queue = getQueue(account);
  queue.splice(queue.indexOf(post), 1);
}

const isoTime = (seconds: number) => new Date(seconds * 1000).toISOString();

/** Finds the attachments that a request names; those that the post had keep their pictures. */
const named = (post: QueuedPost, wanted: (string | PostAttachment)[]): PostAttachment[] =>
  wanted.map((each) => {
    if (typeof each !== 'string') return each;
    // The leading letters are the type: 'photo-5_12' gives 'photo'. A reference that the post
    // didn't have becomes an attachment with just type and vk_ref.
    const type = /^[a-z]+/.exec(each)?.[0] as PostAttachment['type'];
    return post.attachments.find(({ vk_ref }) => vk_ref === each) ?? { type, vk_ref: each };
  });

export const vkQueue: Family = (app) => {
  app.get('/vk/suggested', (c) => c.json(waiting(c.var.account, 'suggested')));
  app.get('/vk/postponed', (c) => c.json(waiting(c.var.account, 'postponed')));

  const path = '/vk/:owner{-?\\d+}/:id{\\d+}' as const;

  app.patch(path, async (c) => {
    const { text, publish_date, attachments } = await readBody(c, Change);
    const post = findOrRefuse(c.var.account, c.req.param());
    // A date of 0 counts as none: it is neither checked nor stored.
    if (publish_date && publish_date < unixTime()) refuse(400, 'Это время уже прошло');
    // Compared with undefined so that an empty text can clear the post. An empty attachment list
    // clears too, since an array is truthy.
    if (text !== undefined) post.text = text;
    if (publish_date) post.date = isoTime(publish_date);
    if (attachments) post.attachments = named(post, attachments);
    return c.json({ ok: true });
  });

  app.delete(path, (c) => {
    remove(c.var.account, findOrRefuse(c.var.account, c.req.param()));
    return c.json({ ok: true });
  });

  app.post(`${path}/approve`, async (c) => {
    const body = await readBody(c, Approval);
    const { account } = c.var;
    const post = findOrRefuse(account, c.req.param());
    if (post.source !== 'suggested') refuse(400, 'Этот пост не предложен');
    post.text = body.text ?? post.text;
    post.attachments = body.attachments ? named(post, body.attachments) : post.attachments;
    const reply = { ok: true, post_id: post.vk_id, garage_item_id: null };
    // With a date the post waits on under the same number, and no story goes out yet.
    if (body.publish_date) {
      Object.assign(post, { source: 'postponed', date: isoTime(body.publish_date) });
      return c.json({ ...reply, scheduled: true, story: null });
    }
    remove(account, post);
    // Keeps its number from the queue, so post_id in the reply also names the post on the wall.
    // withValues takes the community's positive number, hence the minus.
    addPost(getVk(account), {
      id: post.vk_id,
      owner_id: post.owner_id,
      ...(body.signed && { signer_id: post.from_id }),
      text: withValues(account, -post.owner_id, post.text),
      attachments: attachmentsAtVk(account, post.owner_id, post.attachments),
    });
    // By now the post is on the wall. A story that fails doesn't take it back: the reply has ok
    // true, with the failure inside story.
    const story: StoryPublishResult | null = body.story
      ? uploadStory(account, { ...body.story, group_id: post.group_id }, 'companion')
      : null;
    return c.json({ ...reply, scheduled: false, story });
  });

  app.post('/vk/posts/:owner{-?\\d+}/:id{\\d+}/to-garage', async (c) => {
    const body = await readBody(c, Move);
    const { account } = c.var;
    const post = find(account, c.req.param());
    const failed = (code: string, detail: string) => c.json({ code, detail }, 409);
    // Covers a missing post, whose source is undefined, and one whose kind has changed since the
    // app loaded it, for example by an approval with a date.
    if (post?.source !== body.kind) return failed('gone', 'Поста больше нет в ВК');
    const time = body.scheduled_at ? isoTime(body.scheduled_at) : post.date;
    const postponed = post.source === 'postponed';
    // Judged by the post's own date, not by the time asked for: one due in 4 minutes stays in VK,
    // one due in 6 can move.
    if (postponed && Date.parse(post.date) < Date.now() + 300_000) {
      return failed('too_late', 'До выхода меньше пяти минут');
    }
    remove(account, post);
    // Without attachments in the body the post's own objects go through named unchanged. Only a
    // postponed post becomes a scheduled item; for a suggested one scheduled_at has no effect.
    // Post 12 of owner -5 gets the origin '-5_12'.
    const item = addItem(account, {
      post_text: body.text ?? post.text,
      post_attachments: named(post, (body.attachments as PostAttachment[]) ?? post.attachments),
      target_group: post.group_id,
      signed: body.signed ?? false,
      origin_vk_ref: `${post.owner_id}_${post.vk_id}`,
      origin_cleared_at: new Date().toISOString(),
      ...(postponed && { status: 'scheduled', scheduled_at: time }),
    });
    return c.json({ garage_item_id: item.id, item, video_link_only: false });
  });
};
