/*
 * Serves the garage routes: each handler reads and checks the request, finds the item, and leaves
 * the work to garageItems.ts. Writes to an existing item mostly follow one order: body, item,
 * revision check, change. Refusals travel as exceptions, so the handlers contain just the
 * successful path. Items that may already be published are answered through `withStats`, which
 * adds current figures to a copy.
 */
import { z } from 'zod';
import {
  GarageCreateSchema,
  GarageUpdateSchema,
  ScheduleRequestSchema,
  ScheduleValidateRequestSchema,
} from '@/records/posts/garage';
import { type Family, readBody, refuse } from '../family';
import { getPosts } from '../posts/posts';
import { page } from '../recordList';
import { getSettings } from '../settings';
import {
  addItem,
  checkRevision,
  findItem,
  getGarageItems,
  makeSeries,
  neighbors,
  publish,
  removeItem,
  updateItem,
} from './garageItems';
import { previewSchedule, previewTimer } from './scheduleText';
import { withStats } from './withStats';

const FromMessage = z.object({
  text: z.string().max(65536),
  attachments: z.array(
    z.object({ type: z.enum(['photo', 'video', 'doc', 'link']), url: z.string() }),
  ),
  source_url: z.string().nullish(),
  source_group_name: z.string().nullish(),
});

export const personalGarage: Family = (app) => {
  app.get('/garage', (c) => {
    const { status } = c.req.query();
    // An absent or empty status selects the whole garage.
    const wanted = getGarageItems(c.var.account).filter(
      (item) => !status || item.status === status,
    );
    const { items, total } = page(wanted, c.req.query());
    // The figures are worked out after paging, for the returned items alone.
    return c.json({ items: items.map((item) => withStats(c.var.account, item)), total });
  });

  app.post('/garage', async (c) => {
    const body = await readBody(c, GarageCreateSchema);
    // The body names a post; its content is copied into the new item, so the two are separate
    // records from then on.
    const post = getPosts(c.var.account).find(({ id }) => id === body.post_id);
    if (!post) refuse(404, 'Поста больше нет');
    // The copied fields stand after the body and win over fields of the same name. Of several
    // channels the first gives the community, and without channels there is none.
    const item = addItem(c.var.account, {
      ...body,
      post_text: post.text,
      post_attachments: post.attachments,
      target_group: post.channels[0]?.target_id,
    });
    return c.json(item, 201);
  });

  app.post('/garage/from-message', async (c) => {
    // What remains in `source` is the link and the group name, which publishing needs for the
    // source line.
    const { text, attachments, ...source } = await readBody(c, FromMessage);
    const item = addItem(c.var.account, {
      ...source,
      post_text: text,
      post_attachments: attachments,
      target_group: getSettings(c.var.account).active_group_id,
    });
    return c.json(item, 201);
  });

  app.post('/garage/batch-delete', async (c) => {
    const { ids } = await readBody(c, z.object({ ids: z.array(z.guid()) }));
    // Collected before the first removal, so that the skipped ids are judged by what existed at
    // the start.
    const found = getGarageItems(c.var.account).filter(({ id }) => ids.includes(id));
    // With the trash switched off the items are deleted all the same, but `removeItem` returns
    // false and they are not counted. Three ids of which one is unknown give, with the trash on, a
    // count of 2 and one skipped id.
    const trashed = found.filter((item) => removeItem(c.var.account, item));
    return c.json({
      trashed_count: trashed.length,
      skipped_ids: ids.filter((id) => !found.some((item) => item.id === id)),
    });
  });

  app.post('/garage/validate-timer', async (c) => {
    const { scheduled_at } = await readBody(c, z.object({ scheduled_at: z.iso.datetime() }));
    return c.json(previewTimer(scheduled_at));
  });

  app.post('/garage/schedule/validate', async (c) => {
    const body = await readBody(c, ScheduleValidateRequestSchema);
    // Without an offset the schedule is read as UTC.
    return c.json(previewSchedule(body.schedule_text, body.tz_offset_minutes ?? 0));
  });

  app.post('/garage/schedule', async (c) => {
    const {
      garage_item_id,
      tz_offset_minutes: offset,
      ...rest
    } = await readBody(c, ScheduleRequestSchema);
    const root = findItem(c.var.account, garage_item_id);
    checkRevision(root, c.req.query('if_rev'));
    const series = makeSeries(c.var.account, root, { ...rest, offset });
    // `makeSeries` has raised the root's revision; the header hands over the new one, so the
    // client can go on editing without a conflict.
    return c.json(series, 200, { 'X-Edit-Rev': String(root.edit_rev) });
  });

  // Has to be registered before `/garage/:id`, which would otherwise take `neighbors` for an id.
  app.get('/garage/neighbors', (c) => {
    const { datetime, group_id, exclude_id } = c.req.query();
    // `neighbors` turns the date into ISO form and would throw on an unreadable one, so it is
    // refused here.
    if (!datetime || !group_id || Number.isNaN(Date.parse(datetime))) {
      refuse(422, 'Нужны datetime и group_id');
    }
    return c.json(neighbors(getGarageItems(c.var.account), group_id, datetime, exclude_id));
  });

  app.get('/garage/:id', (c) =>
    c.json(withStats(c.var.account, findItem(c.var.account, c.req.param('id')))),
  );

  app.patch('/garage/:id', async (c) => {
    // The body is awaited before the item is looked up. From there to the update nothing else can
    // run, so the checked revision is still the current one when the change is made.
    const update = await readBody(c, GarageUpdateSchema);
    const item = findItem(c.var.account, c.req.param('id'));
    checkRevision(item, c.req.query('if_rev'));
    updateItem(c.var.account, item, update);
    return c.json(withStats(c.var.account, item));
  });

  app.delete('/garage/:id/bot-answers', (c) => {
    const item = findItem(c.var.account, c.req.param('id'));
    // Set directly and not through `updateItem`, so the revision stays the same and open edits
    // remain valid.
    item.bot_answers = null;
    return c.json({ ok: true });
  });

  app.delete('/garage/:id', (c) => {
    const item = findItem(c.var.account, c.req.param('id'));
    checkRevision(item, c.req.query('if_rev'));
    // Only the exact text `true` skips the trash. The header then says `false`, which tells the
    // client that there is nothing to restore.
    const trashed = removeItem(c.var.account, item, c.req.query('hard') === 'true');
    return c.json({ ok: true }, 200, { 'X-Garage-Trashed': String(trashed) });
  });

  // Both actions do the same, and the pattern keeps other words out. A publication that fails
  // still answers 200, with status and reason in the item; one already on the wall gets 409.
  app.post('/garage/:id/:action{send-now|retry}', (c) => {
    const item = findItem(c.var.account, c.req.param('id'));
    checkRevision(item, c.req.query('if_rev'));
    publish(c.var.account, item);
    return c.json(withStats(c.var.account, item));
  });
};
