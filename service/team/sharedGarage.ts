import type { Context } from 'hono';
import { type GarageItem, type GarageUpdate, GarageUpdateSchema } from '@/records/posts/garage';
import {
  SharedBatchDeleteSchema,
  SharedGarageCreateSchema,
  type SharedGarageItem,
  type SharedGarageProfile,
  SharedGarageUpdateSchema,
  SharedScheduleRequestSchema,
  SharedScheduleValidateSchema,
  SharedTimerRequestSchema,
} from '@/records/posts/sharedGarage';
import { type Family, readBody, refuse, type ServiceEnv } from '../family';
import {
  addItem,
  checkRevision,
  garageOf,
  makeSeries,
  neighbors,
  publish,
  removeItem,
  updateItem,
} from '../garage/garageItems';
import { previewSchedule } from '../garage/scheduleText';
import { withStats } from '../garage/withStats';
import { addMedia } from '../posts/media';
import { page } from '../recordList';
import { settingsOf } from '../settings';
import { takeFromTrash, trashOf } from '../trash';
import { waiting } from '../vk/vkQueue';
import { connectionStatus, enter, record, refuseTeam } from './workspaces';

const base = '/shared-garage/:workspace/:community';

/** The community of the path, for an editor who may work with it; its records are the owner's. */
function open(c: Context<ServiceEnv>) {
  const { workspace: id = '', community: communityId } = c.req.param() as Record<string, string>;
  const { workspace, member } = enter(c.var.world, c.var.account, id);
  if (member.role === 'owner') {
    refuseTeam(409, 'owner_use_personal', 'Владелец работает в своём гараже');
  }
  const community = workspace.communities.find((each) => each.id === communityId);
  if (!community || !member.community_ids.includes(community.id)) {
    refuseTeam(403, 'access_revoked', 'Доступ к группе закрыт');
  }
  const account = workspace.owner;
  return { workspace, community, account, group_id: String(community.vk_group_id) };
}

type Scope = ReturnType<typeof open>;

const itemsOf = ({ account, group_id }: Scope) =>
  garageOf(account).filter(({ target_group }) => target_group === group_id);

const isOpen = ({ status }: GarageItem) => ['pending', 'scheduled', 'failed'].includes(status);

const shown = ({ account, workspace }: Scope, item: GarageItem): SharedGarageItem => ({
  ...withStats(account, item),
  fail_code: null,
  can_edit: isOpen(item) && (!item.is_ad || workspace.editors_ads),
  bot_answers: null,
  bot_advertiser_incomplete: false,
});

const find = (scope: Scope, id: string) =>
  itemsOf(scope).find((item) => item.id === id) ??
  refuseTeam(404, 'content_unavailable', 'Записи больше нет');

function checkAds({ workspace }: Scope, isAd: boolean | null | undefined) {
  if (isAd && !workspace.editors_ads) {
    refuseTeam(403, 'ads_forbidden', 'Владелец не разрешил редакторам рекламу');
  }
}

/** The item for a write, which must name its revision. */
function forWriting(c: Context<ServiceEnv>, scope: Scope, id: string) {
  const revision = c.req.query('if_rev');
  if (!revision) refuse(422, [{ loc: ['query', 'if_rev'], msg: 'Не указана версия записи' }]);
  const item = find(scope, id);
  checkRevision(item, revision);
  if (!isOpen(item)) refuseTeam(409, 'status_locked', 'Этот пост уже вышел, изменить его нельзя');
  checkAds(scope, item.is_ad);
  return item;
}

function checkConnection({ account, community }: Scope) {
  if (connectionStatus(account, community) !== 'connected') {
    refuseTeam(409, 'owner_connection', 'Владельцу нужно заново войти в VK');
  }
}

export const sharedGarage: Family = (app) => {
  addMedia(app, { base, storyBase: base, target: open });

  app.get(`${base}/profile`, (c) => {
    const scope = open(c);
    const settings = settingsOf(scope.account);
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

  app.get(`${base}/items`, (c) => {
    const scope = open(c);
    const { items, total } = page(itemsOf(scope), c.req.query());
    return c.json({ items: items.map((item) => shown(scope, item)), total });
  });

  app.post(`${base}/items`, async (c) => {
    const scope = open(c);
    const { text, attachments, ...fields } = await readBody(c, SharedGarageCreateSchema);
    checkAds(scope, fields.is_ad);
    const item = addItem(scope.account, { target_group: scope.group_id });
    updateItem(scope.account, item, given({ text, attachments, ...fields }));
    record(scope.workspace, c.var.account, 'content.create', about(scope, item));
    return c.json(shown(scope, item), 201);
  });

  app.post(`${base}/items/batch-delete`, async (c) => {
    const scope = open(c);
    const { items: asked } = await readBody(c, SharedBatchDeleteSchema);
    const all = itemsOf(scope);
    const found = asked.flatMap(({ id, if_rev }) => {
      const item = all.find((each) => each.id === id && each.edit_rev === if_rev);
      return item && shown(scope, item).can_edit ? item : [];
    });
    for (const item of found) removeItem(scope.account, item);
    const deleted = new Set(found.map(({ id }) => id));
    const skipped_ids = asked.map(({ id }) => id).filter((id) => !deleted.has(id));
    return c.json({ deleted_count: found.length, skipped_ids });
  });

  app.get(`${base}/items/:id`, (c) => {
    const scope = open(c);
    return c.json(shown(scope, find(scope, c.req.param('id'))));
  });

  app.patch(`${base}/items/:id`, async (c) => {
    const scope = open(c);
    const changes = await readBody(c, SharedGarageUpdateSchema);
    const item = forWriting(c, scope, c.req.param('id'));
    checkAds(scope, changes.is_ad);
    updateItem(scope.account, item, given(changes));
    record(scope.workspace, c.var.account, 'content.update', about(scope, item));
    return c.json(shown(scope, item));
  });

  app.delete(`${base}/items/:id`, (c) => {
    const scope = open(c);
    const item = forWriting(c, scope, c.req.param('id'));
    removeItem(scope.account, item);
    record(scope.workspace, c.var.account, 'content.delete', about(scope, item));
    return c.json({ ok: true });
  });

  app.post(`${base}/items/:id/:action{send-now|retry}`, (c) => {
    const scope = open(c);
    const item = forWriting(c, scope, c.req.param('id'));
    checkConnection(scope);
    publish(scope.account, item);
    record(scope.workspace, c.var.account, 'content.publish_requested', about(scope, item));
    return c.json(shown(scope, item));
  });

  addPlanning(app);
};

const addPlanning: Family = (app) => {
  app.post(`${base}/validate-timer`, async (c) => {
    open(c);
    const { scheduled_at } = await readBody(c, SharedTimerRequestSchema);
    const valid = Date.parse(scheduled_at) > Date.now();
    return c.json({ valid, warnings: valid ? [] : ['Это время уже прошло'] });
  });

  app.post(`${base}/schedule/validate`, async (c) => {
    open(c);
    const body = await readBody(c, SharedScheduleValidateSchema);
    return c.json(previewSchedule(body.schedule_text, body.tz_offset_minutes ?? 0));
  });

  app.post(`${base}/schedule`, async (c) => {
    const scope = open(c);
    const { garage_item_id, tz_offset_minutes, ...request } = await readBody(
      c,
      SharedScheduleRequestSchema,
    );
    const root = forWriting(c, scope, garage_item_id);
    checkAds(scope, request.is_ad);
    const series = makeSeries(scope.account, root, { ...request, offset: tz_offset_minutes });
    return c.json(series.map((item) => shown(scope, item)));
  });

  app.get(`${base}/neighbors`, (c) => {
    const scope = open(c);
    const { datetime, exclude_id } = c.req.query();
    if (!datetime || Number.isNaN(Date.parse(datetime))) refuse(422, 'Нужно время');
    return c.json(neighbors(itemsOf(scope), scope.group_id, datetime, exclude_id));
  });

  app.get(`${base}/trash`, (c) => {
    const { account, group_id } = open(c);
    const own = trashOf(account).filter((each) => each.group_id === group_id);
    return c.json(own.map(({ entry }) => entry));
  });

  app.post(`${base}/trash/:id/restore`, (c) => {
    const { account, group_id } = open(c);
    const id = c.req.param('id');
    const own = trashOf(account).some(({ entry, ...each }) => {
      return entry.id === id && each.group_id === group_id;
    });
    if (!own) refuseTeam(404, 'content_unavailable', 'В корзине этого уже нет');
    takeFromTrash(account, 'garage', id).restore();
    return c.json({ ok: true });
  });

  app.get(`${base}/vk-postponed`, (c) => {
    const { account, group_id } = open(c);
    return c.json(waiting(account, 'postponed', group_id));
  });
};

/** A shared body may hold null for everything; where the record has no null, it means "unchanged". */
const given = (fields: object): GarageUpdate =>
  Object.fromEntries(
    Object.entries(fields).filter(([key, value]) => {
      const field = GarageUpdateSchema.shape[key as keyof GarageUpdate];
      return value !== undefined && field.safeParse(value).success;
    }),
  );

const about = ({ community }: Scope, { id, post_text }: GarageItem) => ({
  community,
  object_id: id,
  object_label: post_text?.slice(0, 80),
});
