/*
 * Adds the routes for uploads, polls, market items and stories under prefixes chosen by the
 * caller. With a target, the path settles the account and community; without one, the signed-in
 * account is used and the request names the community. readFor hides that difference from the
 * routes that read JSON, while the others ask target themselves. Numbers for market items and
 * their photos come from one counter per account.
 */
import type { Context, Hono } from 'hono';
import type { z } from 'zod';
import { SharedMarketCreateSchema, SharedPollCreateSchema } from '@/records/posts/sharedGarage';
import { StoryPreviewRequestSchema, StoryUploadRequestSchema } from '@/records/posts/story';
import { checked, type Family, refuse, type ServiceEnv } from '../family';
import { checkCommunity, findItem } from '../garage/garageItems';
import { storyImage } from '../pictures/storyImage';
import { makePoll } from '../vk/attachments';
import { communityNumber } from '../vk/getVk';
import { deleteStory, listStories, storyViewers, uploadStory } from '../vk/stories';
import { type Account, perAccount } from '../world';
import { uploadDocument, uploadPhoto, uploadVideo } from './uploads';

type Target = { account: Account; group_id: string };

type Scope = {
  /** The prefix of the paths for uploads, polls and the market. */
  base: string;
  /** The prefix of the paths for stories. */
  storyBase: string;
  /** The community named by the path; without it the request names one. */
  target?: (c: Context<ServiceEnv>) => Target;
};

const CATEGORIES = [
  { id: 5000, name: 'Посуда' },
  { id: 5010, name: 'Продукты' },
  { id: 5020, name: 'Книги' },
  { id: 5030, name: 'Товары для животных' },
];

/**
 * Market items and photos share this counter, so a number isn't given out twice within an account.
 */
const getNextId = perAccount(() => ({ value: 7001 }));

/** Routes that create things in VK for a post: files, polls, market items, stories. */
export function addMedia(app: Hono<ServiceEnv>, { base, storyBase, target }: Scope) {
  // Gives the account, the community and the checked body in one form for both kinds of scope.
  // Without a target, group_id is taken out before the check, so the shapes passed here must not
  // require it. It may arrive as a number and leaves as a string.
  const readFor = async <T extends z.ZodType>(c: Context<ServiceEnv>, shape: T) => {
    const body = await c.req.json().catch(() => refuse(422, 'Ожидается JSON'));
    if (target) return { ...target(c), body: checked(shape, body) };
    const { group_id, ...rest } = body;
    checkCommunity(c.var.account, group_id);
    return { account: c.var.account, group_id: String(group_id), body: checked(shape, rest) };
  };
  // For community number 12 the first market item is "market-12_7001" and the next number is 7002.
  // Calling this uses up a number.
  const reference = (kind: string, { account, group_id }: Target) =>
    `${kind}-${communityNumber(account, group_id)}_${getNextId(account).value++}`;
  const accountFor = (c: Context<ServiceEnv>) => target?.(c).account ?? c.var.account;

  // The result is dropped on purpose: the call lets a target that throws stop the request before
  // the file is read and stored. It has to be registered ahead of the upload routes, as Hono runs
  // handlers in that order.
  app.use(`${base}/uploads/*`, async (c, next) => {
    target?.(c);
    await next();
  });
  app.post(`${base}/uploads`, async (c) => c.json({ url: (await uploadPhoto(c)).url }));
  app.post(`${base}/uploads/document`, async (c) => c.json(await uploadDocument(c)));
  app.post(`${base}/uploads/video`, async (c) => c.json(await uploadVideo(c)));

  app.post(`${base}/polls`, async (c) => {
    const { account, group_id, body } = await readFor(c, SharedPollCreateSchema);
    const community = communityNumber(account, group_id) ?? 0;
    return c.json({ vk_ref: makePoll(account, community, body) });
  });

  app.get(`${base}/market/categories`, (c) => c.json(CATEGORIES));

  app.post(`${base}/market/upload-photo`, async (c) => {
    // The body is a form with the file, so the community comes from the query here.
    if (!target) checkCommunity(c.var.account, c.req.query('group_id') ?? '');
    // This is awaited for its checks and for storing the file; the answer carries only a number. A
    // refused file uses none up.
    await uploadPhoto(c);
    return c.json({ photo_id: getNextId(accountFor(c)).value++ });
  });

  app.post(`${base}/market`, async (c) => {
    const made = await readFor(c, SharedMarketCreateSchema);
    const { name, price } = made.body;
    return c.json({ vk_ref: reference('market', made), name, price });
  });

  app.post(`${storyBase}/story/preview`, async (c) => {
    // The picture doesn't depend on the body, which is read only so that a bad request is refused.
    await readFor(c, StoryPreviewRequestSchema.omit({ group_id: true }));
    return c.json(storyImage());
  });

  app.post(`${storyBase}/story/upload`, async (c) => {
    const { account, group_id, body } = await readFor(
      c,
      StoryUploadRequestSchema.omit({ group_id: true }),
    );
    // The story accompanies a post only if the garage item already has a VK post id. Without an
    // item, or with one not yet published, it goes out as "pure".
    const post = body.garage_item_id ? findItem(account, body.garage_item_id) : undefined;
    const vk_post_id = post?.vk_post_id;
    // group_id and vk_post_id come after the body so that they win over fields of the same name in
    // it.
    const story = { ...body, group_id, vk_post_id };
    const result = uploadStory(account, story, vk_post_id ? 'companion' : 'pure');
    const { ok, code, error, hint } = result;
    if (!ok) refuse(400, { code, title: 'История не вышла', detail: error, hint });
    // Reached only after a success, so a failed attempt leaves the earlier error on the item.
    if (post) post.story_error = null;
    return c.json(result);
  });

  app.get(`${storyBase}/stories`, (c) => {
    // Without a target the query may leave the group out, and undefined is then passed on.
    const group = target?.(c).group_id ?? c.req.query('group_id');
    return c.json(listStories(accountFor(c), group, c.req.query('days')));
  });

  app.delete(`${storyBase}/stories/:story`, (c) => {
    deleteStory(accountFor(c), c.req.param('story'));
    return c.json({ ok: true });
  });
}

export const personalMedia: Family = (app) => {
  // The empty base gives "/polls" and "/uploads", while stories land under "/vk/story" and
  // "/vk/stories".
  addMedia(app, { base: '', storyBase: '/vk' });
  app.get('/vk/stories/:story/viewers', (c) =>
    c.json(storyViewers(c.var.account, c.req.param('story'))),
  );
};
