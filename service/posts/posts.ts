/*
 * Turns one publication request into a garage item per channel, publishes those meant to go out at
 * once, and records the outcome as a post. Checks come before the first item is added, so a
 * refused request leaves nothing behind. The finished post is kept under the client's request id,
 * which answers repeats and lets a client that lost the connection ask what became of its request.
 */
import { type Post, PostCreateSchema, PostReadSchema } from '@/records/posts/posts';
import { type Family, readBody, refuse } from '../family';
import { addItem, checkCommunity, publish } from '../garage/garageItems';
import { setSourceLine } from '../garage/publishItem';
import { getLog } from '../testing/faults';
import { storyResult } from '../vk/stories';
import { perAccount } from '../world';
import { isVkPostLink, linkedVkPost } from './links';

export const getPosts = perAccount(() => [] as Post[]);

/** Publications by the client's request id: one id creates one post, however often it is sent. */
const getRequests = perAccount(() => new Map<string, Post>());

export const posts: Family = (app) => {
  app.post('/posts', async (c) => {
    const body = await readBody(c, PostCreateSchema);
    const { account } = c.var;
    // The fields named here are handled one by one below; what remains in options is copied to
    // each item unchanged.
    const { client_request_id, text, attachments, channels, source_template, ...rest } = body;
    const { ord_delete_at, ...options } = rest;
    // Nothing is awaited from here until the post is stored, so two requests with one id can't
    // both pass this check. An await in between would allow duplicates. A repeat answers with 200,
    // the first with 201.
    const known = client_request_id && getRequests(account).get(client_request_id);
    if (known) return c.json(known);

    for (const { target_id } of channels) checkCommunity(account, target_id);
    // A bare link to a post of VK stands for that post.
    const linked = isVkPostLink(text)
      ? (linkedVkPost(account, text) ?? refuse(404, 'Пост не найден в ВК'))
      : undefined;
    // For a linked post its own text and photos are used, and the attachments of the request are
    // left out.
    const content = linked
      ? {
          post_text: linked.text,
          post_attachments: linked.photos.map((url) => ({ type: 'photo' as const, url })),
          source_url: linked.source_url,
          source_group_name: linked.source_name,
        }
      : { post_text: text, post_attachments: attachments };
    const items = channels.map(({ target_id, include_source, post_immediately, delay_seconds }) => {
      // With a delay of 90 seconds a request at 12:00:00 is set for 12:01:30. Without a delay the
      // time goes unused and the item keeps its default status.
      const time = new Date(Date.now() + delay_seconds * 1000).toISOString();
      const item = addItem(account, {
        ...options,
        // The request may have any time zone, the item is stored in UTC.
        ord_delete_at: ord_delete_at && new Date(ord_delete_at).toISOString(),
        ...content,
        target_group: target_id,
        include_source,
        ...(delay_seconds > 0 && { status: 'scheduled', scheduled_at: time }),
      });
      // The source line must be set before publishing, so that the item goes out with it.
      setSourceLine(account, item, source_template);
      if (post_immediately) publish(account, item);
      return item;
    });

    // Read after the loop, as publishing is what may fill in the reason.
    const failures = items.flatMap(({ fail_reason }) => fail_reason ?? []);
    // The body is kept as sent, so a bare link stays the post's text. Of a VK id such as "-12_345"
    // only 345 is kept.
    const post = PostReadSchema.parse({
      ...body,
      sent_to: items.flatMap(({ sent_to }) => sent_to),
      publish_errors: failures,
      garage_item_ids: items.map(({ id }) => id),
      garage_item_revisions: Object.fromEntries(items.map(({ id, edit_rev }) => [id, edit_rev])),
      vk_post_ids: items.flatMap(({ vk_post_id }) =>
        vk_post_id ? Number(vk_post_id.split('_')[1]) : [],
      ),
      stories: items.flatMap((item) => storyResult(account, item) ?? []),
    });
    getPosts(account).push(post);
    // The post's id exists only once it has been parsed, so items are tied to it afterwards.
    for (const item of items) item.post_id = post.id;
    if (client_request_id) getRequests(account).set(client_request_id, post);
    return c.json(post, 201);
  });

  app.get('/posts/by-request/:id', (c) => {
    const id = c.req.param('id');
    const post = getRequests(c.var.account).get(id);
    if (post) return c.json(post);
    // A request still running has no stored post yet, so the log tells "wait" apart from "never
    // sent".
    const isUnderWay = getLog(c.var.account).some(
      ({ body, isRunning }) =>
        isRunning && (body as { client_request_id?: string })?.client_request_id === id,
    );
    if (isUnderWay) return c.json({ detail: 'Публикуем' }, 202);
    refuse(404, 'Такой публикации не было');
  });
};
