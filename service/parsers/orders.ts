/*
 * Keeps the orders for custom parsers, with two message channels each, and leads them from request
 * to delivery. Callers pass an order together with its customer, because timers, demo answers and
 * the delivered parser belong to the customer's account even when staff act. Orders are changed in
 * place. In accounts whose orders are answered automatically, a message or an acceptance also
 * starts a timer, which checks the order again before it acts.
 */
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { OrderChannel, OrderMessage, ParserOrder } from '@/records/parserOrders';
import { ParserConfigSchema } from '@/records/parsers';
import { refuse } from '../family';
import { later } from '../later';
import { type Account, perAccount, type World } from '../world';
import { getParsers } from './parserRecords';

export type KeptOrder = Required<ParserOrder> & Record<OrderChannel, OrderMessage[]>;
type Line = Omit<OrderMessage, 'id'>;
export type InitialOrder = Partial<ParserOrder> & { [Channel in OrderChannel]?: Line[] };

/** The account's orders, the newest first. */
export const getOrders = perAccount(({ data }) =>
  ((data.orders ?? []) as InitialOrder[]).map(toOrder),
);

/**
 * The given fields override the defaults, but the messages come last, so both channels are always
 * arrays whose lines have ids.
 */
export function toOrder({ client = [], control = [], ...fields }: InitialOrder): KeptOrder {
  const withId = (line: Line): OrderMessage => ({ id: generateUuidv7(), ...line });
  return {
    id: generateUuidv7(),
    title: null,
    source_url: '',
    request_details: '',
    status: 'requested',
    admin_comment: null,
    unread: 0,
    unread_client: 0,
    ai_autopilot: false,
    ...fields,
    client: client.map(withId),
    control: control.map(withId),
  };
}

export type Found = { customer: Account; order: KeptOrder };

/** The orders that a member of the staff sees: those of all customers, or of the ones that a test names. */
export function findServedOrders(world: World, staff: Account): Found[] {
  const named = staff.data.customers as string[] | undefined;
  // Without a list of names everybody is served. With one, the staff account's own orders are
  // still included.
  const isServed = (customer: Account) =>
    !named || customer === staff || named.includes(customer.email);
  return [...world.accounts.values()]
    .filter(isServed)
    .flatMap((customer) => getOrders(customer).map((order) => ({ customer, order })));
}

/** Adds a message, which the other side has not read yet. */
export function writeMessage(found: Found, line: Line, channel: OrderChannel) {
  const { order } = found;
  const message = { id: generateUuidv7(), text: null, image_path: null, ...line };
  order[channel].push(message);
  const isOfCustomer = line.sender === 'client';
  // `unread_client` counts what the customer wrote and `unread` what was written to the customer.
  // The control channel changes neither.
  if (channel === 'client') order[isOfCustomer ? 'unread_client' : 'unread'] += 1;
  // An automatic answer must not cause another. In the client channel only the customer's messages
  // are answered, and in the control channel the answer comes from "ai", which this condition
  // leaves out.
  if (isOfCustomer || (channel === 'control' && line.sender !== 'ai')) answerLater(found, channel);
  return message;
}

const ANSWERS = {
  staff: 'Здравствуйте! Получили, смотрим сайт. Ответим подробнее сегодня.',
  ai: 'Записал и передал мастеру. Что-нибудь ещё добавить в парсер?',
  control: 'Понял, отвечу клиенту так.',
};

/** What the demo account's customer writes is answered, unless somebody signed in as staff is faster. */
export function answerLater({ customer, order }: Found, channel: OrderChannel) {
  if (!customer.data.ordersAreAnswered) return;
  // Remembered to be compared by identity when the timer ends. Any message written within the
  // eight seconds cancels this answer; if it was the customer's, it has started a timer of its
  // own.
  const newest = order[channel].at(-1);
  // Decided now, not when the answer is sent, so switching the autopilot in between doesn't change
  // the sender or the text.
  const isAnsweredByAi = channel === 'control' || order.ai_autopilot;
  const text = ANSWERS[channel === 'control' ? channel : isAnsweredByAi ? 'ai' : 'staff'];
  later(customer, 8, () => {
    if (order[channel].at(-1) !== newest) return;
    const sender = isAnsweredByAi ? 'ai' : 'staff';
    writeMessage({ customer, order }, { sender, text }, channel);
  });
}

const PAYMENT_SECONDS = 30;

/** Moves the order on, unless its status doesn't allow that. */
export function changeStatus({ customer, order }: Found, from: string, to: string) {
  // `from` is the status that the caller relies on. A repeated or outdated request finds another
  // one and is refused before anything changes.
  if (order.status !== from) refuse(409, 'Заказ уже в другом статусе, обновите список');
  order.status = to;
  // Stands in for the customer's payment, 30 seconds after acceptance. The status is checked again
  // at the end, so an order that has moved on isn't set back to "paid".
  if (to === 'accepted' && customer.data.ordersAreAnswered) {
    later(customer, PAYMENT_SECONDS, () => {
      if (order.status === 'accepted') order.status = 'paid';
    });
  }
}

export function findOrder(customer: Account, id: string): Found {
  const order = getOrders(customer).find((each) => each.id === id);
  return { customer, order: order ?? refuse(404, 'Заказ не найден') };
}

export function deliver(found: Found, { name, cron }: { name: string; cron?: string }) {
  const { customer, order } = found;
  // Comes first because it refuses an order that isn't paid. A second delivery finds "active" and
  // so can't add the parser twice.
  changeStatus(found, 'paid', 'active');
  // Without a schedule of its own, the parser runs daily at nine.
  getParsers(customer).push(
    ParserConfigSchema.parse({
      name,
      parser_type: 'site',
      source_url: order.source_url,
      cron: cron ?? '0 9 * * *',
    }),
  );
}
