import {
  SharedScheduleRequestSchema,
  SharedScheduleValidateSchema,
  SharedTimerRequestSchema,
} from '@/records/posts/sharedGarage';
import { type Family, readBody, refuse } from '../family';
import { makeSeries, neighbors } from '../garage/garageItems';
import { previewSchedule, previewTimer } from '../garage/scheduleText';
import { getTrash, takeFromTrash } from '../trash';
import { waiting } from '../vk/vkQueue';
import { checkAds, forWriting, getSharedItems, openShared, sharedBase, shown } from './sharedScope';
import { refuseTeam } from './workspaces';

/** Routes for planning in a shared garage: free times, schedules, and what waits in VK. */
export const sharedPlanning: Family = (app) => {
  app.post(`${sharedBase}/validate-timer`, async (c) => {
    openShared(c);
    const { scheduled_at } = await readBody(c, SharedTimerRequestSchema);
    return c.json(previewTimer(scheduled_at));
  });

  app.post(`${sharedBase}/schedule/validate`, async (c) => {
    openShared(c);
    const body = await readBody(c, SharedScheduleValidateSchema);
    return c.json(previewSchedule(body.schedule_text, body.tz_offset_minutes ?? 0));
  });

  app.post(`${sharedBase}/schedule`, async (c) => {
    const scope = openShared(c);
    const { garage_item_id, tz_offset_minutes, ...request } = await readBody(
      c,
      SharedScheduleRequestSchema,
    );
    const root = forWriting(c, scope, garage_item_id);
    checkAds(scope, request.is_ad);
    const series = makeSeries(scope.account, root, { ...request, offset: tz_offset_minutes });
    return c.json(series.map((item) => shown(scope, item)));
  });

  app.get(`${sharedBase}/neighbors`, (c) => {
    const scope = openShared(c);
    const { datetime, exclude_id } = c.req.query();
    if (!datetime || Number.isNaN(Date.parse(datetime))) refuse(422, 'Нужно время');
    return c.json(neighbors(getSharedItems(scope), scope.group_id, datetime, exclude_id));
  });

  app.get(`${sharedBase}/trash`, (c) => {
    const { account, group_id } = openShared(c);
    const own = getTrash(account).filter((each) => each.group_id === group_id);
    return c.json(own.map(({ entry }) => entry));
  });

  app.post(`${sharedBase}/trash/:id/restore`, (c) => {
    const { account, group_id } = openShared(c);
    const id = c.req.param('id');
    const own = getTrash(account).some(({ entry, ...each }) => {
      return entry.id === id && each.group_id === group_id;
    });
    if (!own) refuseTeam(404, 'content_unavailable', 'В корзине этого уже нет');
    takeFromTrash(account, 'garage', id).restore();
    return c.json({ ok: true });
  });

  app.get(`${sharedBase}/vk-postponed`, (c) => {
    const { account, group_id } = openShared(c);
    return c.json(waiting(account, 'postponed', group_id));
  });
};
