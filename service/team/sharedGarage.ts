import { type GarageItem, type GarageUpdate, GarageUpdateSchema } from '@/records/posts/garage';
import {
  SharedBatchDeleteSchema,
  SharedGarageCreateSchema,
  type SharedGarageProfile,
  SharedGarageUpdateSchema,
} from '@/records/posts/sharedGarage';
import { type Family, readBody } from '../family';
import { addItem, publish, removeItem, updateItem } from '../garage/garageItems';
import { addMedia } from '../posts/media';
import { page } from '../recordList';
import { getSettings } from '../settings';
import { sharedPlanning } from './sharedPlanning';
import {
  checkAds,
  checkConnection,
  find,
  forWriting,
  getSharedItems,
  openShared,
  type SharedScope,
  sharedBase,
  shown,
} from './sharedScope';
import { connectionStatus, record } from './workspaces';

export const sharedGarage: Family = (app) => {
  addMedia(app, { base: sharedBase, storyBase: sharedBase, target: openShared });

  app.get(`${sharedBase}/profile`, (c) => {
    const scope = openShared(c);
    const settings = getSettings(scope.account);
    const group = settings.groups.find(({ group_id }) => group_id === scope.group_id);
    const status = connectionStatus(scope.account, scope.community);
    const profile: SharedGarageProfile = {
      group_name: scope.community.name,
      watermark: {
        enabled: group?.watermark_enabled ?? false,
        text: group?.watermark_text ?? null,
        bg_color: group?.watermark_bg_color ?? '#000000',
        text_color: group?.watermark_text_color ?? '#FFFFFF',
      },
      story_link_supported: group?.story_link_supported ?? null,
      photo_layout: settings.vk_photo_layout,
      source_template: settings.source_template,
      vk_source_template: settings.vk_source_template,
      ads_allowed: scope.workspace.editors_ads,
      ord_enabled: settings.ord_enabled,
      configured: group !== undefined,
      connection_status: status,
      can_publish: status === 'connected',
    };
    return c.json(profile);
  });

  app.get(`${sharedBase}/items`, (c) => {
    const scope = openShared(c);
    const { items, total } = page(getSharedItems(scope), c.req.query());
    return c.json({ items: items.map((item) => shown(scope, item)), total });
  });

  app.post(`${sharedBase}/items`, async (c) => {
    const scope = openShared(c);
    const { text, attachments, ...fields } = await readBody(c, SharedGarageCreateSchema);
    checkAds(scope, fields.is_ad);
    const item = addItem(scope.account, { target_group: scope.group_id });
    updateItem(scope.account, item, given({ text, attachments, ...fields }));
    record(scope.workspace, c.var.account, 'content.create', about(scope, item));
    return c.json(shown(scope, item), 201);
  });

  app.post(`${sharedBase}/items/batch-delete`, async (c) => {
    const scope = openShared(c);
    const { items: asked } = await readBody(c, SharedBatchDeleteSchema);
    const all = getSharedItems(scope);
    const found = asked.flatMap(({ id, if_rev }) => {
      const item = all.find((each) => each.id === id && each.edit_rev === if_rev);
      return item && shown(scope, item).can_edit ? item : [];
    });
    for (const item of found) removeItem(scope.account, item);
    const deleted = new Set(found.map(({ id }) => id));
    const skipped_ids = asked.map(({ id }) => id).filter((id) => !deleted.has(id));
    return c.json({ deleted_count: found.length, skipped_ids });
  });

  app.get(`${sharedBase}/items/:id`, (c) => {
    const scope = openShared(c);
    return c.json(shown(scope, find(scope, c.req.param('id'))));
  });

  app.patch(`${sharedBase}/items/:id`, async (c) => {
    const scope = openShared(c);
    const changes = await readBody(c, SharedGarageUpdateSchema);
    const item = forWriting(c, scope, c.req.param('id'));
    checkAds(scope, changes.is_ad);
    updateItem(scope.account, item, given(changes));
    record(scope.workspace, c.var.account, 'content.update', about(scope, item));
    return c.json(shown(scope, item));
  });

  app.delete(`${sharedBase}/items/:id`, (c) => {
    const scope = openShared(c);
    const item = forWriting(c, scope, c.req.param('id'));
    removeItem(scope.account, item);
    record(scope.workspace, c.var.account, 'content.delete', about(scope, item));
    return c.json({ ok: true });
  });

  app.post(`${sharedBase}/items/:id/:action{send-now|retry}`, (c) => {
    const scope = openShared(c);
    const item = forWriting(c, scope, c.req.param('id'));
    checkConnection(scope);
    publish(scope.account, item);
    record(scope.workspace, c.var.account, 'content.publish_requested', about(scope, item));
    return c.json(shown(scope, item));
  });

  sharedPlanning(app);
};

/** A shared body may hold null for everything; where the record has no null, it means "unchanged". */
const given = (fields: object): GarageUpdate =>
  Object.fromEntries(
    Object.entries(fields).filter(([key, value]) => {
      const field = GarageUpdateSchema.shape[key as keyof GarageUpdate];
      return value !== undefined && field.safeParse(value).success;
    }),
  );

const about = ({ community }: SharedScope, { id, post_text }: GarageItem) => ({
  community,
  object_id: id,
  object_label: post_text?.slice(0, 80),
});
