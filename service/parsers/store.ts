/*
 * Serves the orders for parsers made on request, with store for the customer and storeStaff for
 * the staff. Both sides work on the same order objects, which hold a message list for each channel
 * and an unread counter for each side. Reading the client messages resets the reader's own
 * counter, and forCustomer and forStaff take out of an order what that side's answer leaves out.
 * Messages, status changes and delivery go through the functions of orders.
 */
import type { Context } from 'hono';
import { z } from 'zod';
import { type Family, readBody, refuse, type ServiceEnv } from '../family';
import {
  answerLater,
  changeStatus,
  deliver,
  findOrder,
  findServedOrders,
  getOrders,
  type KeptOrder,
  toOrder,
  writeMessage,
} from './orders';

const Text = z.string().trim().min(1);
const Message = z.union([
  z.strictObject({ text: Text }),
  z.strictObject({ image_path: z.string().startsWith('/uploads/') }),
]);
const Channel = z.enum(['client', 'control']);

/**
 * Everything not named here is sent to the customer, so a new internal field of KeptOrder has to
 * be added to this list to stay out of the answer.
 */
const forCustomer = ({
  client,
  control,
  request_details,
  unread_client,
  ai_autopilot,
  ...order
}: KeptOrder) => order;
const forStaff = ({ client, control, unread, ...order }: KeptOrder) => order;

/** The customer's side of the parser store. */
export const store: Family = (app) => {
  app.get('/store/orders', (c) => c.json(getOrders(c.var.account).map(forCustomer)));

  app.post('/store/request', async (c) => {
    const shape = z.strictObject({
      source_url: Text,
      request_details: Text,
      title: Text.optional(),
    });
    const order = toOrder(await readBody(c, shape));
    // New orders go to the front, so the list runs from newest to oldest.
    getOrders(c.var.account).unshift(order);
    answerLater({ customer: c.var.account, order }, 'client');
    return c.json(forCustomer(order), 201);
  });

  app.get('/store/orders/:id/messages', (c) => {
    const { order } = findOrder(c.var.account, c.req.param('id'));
    // Fetching the messages counts as reading them, so this GET changes the order.
    order.unread = 0;
    return c.json(order.client);
  });

  app.post('/store/orders/:id/messages', async (c) => {
    // The sender is set here, and the strict shapes of Message refuse a body that names one
    // itself.
    const line = { ...(await readBody(c, Message)), sender: 'client' };
    return c.json(writeMessage(findOrder(c.var.account, c.req.param('id')), line, 'client'), 201);
  });
};

const STAFF = '/admin/parser-store/orders';

/** The staff's side: every customer's orders. */
export const storeStaff: Family = (app) => {
  // Searches only the orders that findServedOrders gives for this account, so one outside them
  // gets the same 404 as an unknown id.
  const find = (c: Context<ServiceEnv, '/:id'>) =>
    findServedOrders(c.var.world, c.var.account).find(
      ({ order }) => order.id === c.req.param('id'),
    ) ?? refuse(404, 'Заказ не найден');

  // Has to be registered before the staff routes: Hono runs matching handlers in the order they
  // were added, and a route placed above would answer without the role check.
  app.use('/admin/*', async (c, next) => {
    if (c.var.account.data.role !== 'superadmin') refuse(403, 'Только для сотрудников сервиса');
    await next();
  });

  app.get(STAFF, (c) =>
    c.json(findServedOrders(c.var.world, c.var.account).map(({ order }) => forStaff(order))),
  );

  app.get(`${STAFF}/:id/messages`, (c) => {
    // A missing channel and an unknown one both leave data undefined, and so end in 422.
    const channel = Channel.safeParse(c.req.query('channel')).data ?? refuse(422, 'Какой канал?');
    const { order } = find(c);
    // Reading the control channel leaves the counter as it is.
    if (channel === 'client') order.unread_client = 0;
    return c.json(order[channel]);
  });

  app.post(`${STAFF}/:id/messages`, async (c) => {
    // The channel is added to each option because a zod union has no extend of its own.
    const { channel, ...line } = await readBody(
      c,
      z.union(Message.options.map((shape) => shape.extend({ channel: Channel }))),
    );
    return c.json(writeMessage(find(c), { ...line, sender: 'staff' }, channel), 201);
  });

  app.post(`${STAFF}/:id/accept`, (c) => {
    changeStatus(find(c), 'requested', 'accepted');
    return c.json({ ok: true });
  });

  app.post(`${STAFF}/:id/reject`, async (c) => {
    const { reason } = await readBody(c, z.strictObject({ reason: Text }));
    const found = find(c);
    // Comes before the comment, so that no reason is stored if the status change is refused.
    changeStatus(found, 'requested', 'rejected');
    found.order.admin_comment = reason;
    return c.json({ ok: true });
  });

  app.post(`${STAFF}/:id/deliver`, async (c) => {
    const parser = z.strictObject({ name: Text, cron: z.string().optional() });
    deliver(find(c), await readBody(c, parser));
    return c.json({ ok: true });
  });

  app.post(`${STAFF}/:id/autopilot`, async (c) => {
    const { enabled } = await readBody(c, z.strictObject({ enabled: z.boolean() }));
    find(c).order.ai_autopilot = enabled;
    return c.json({ ok: true });
  });
};
