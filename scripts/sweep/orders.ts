import type { OrderMessage, ParserOrder } from '@/records/parserOrders';
import { connectedAccount } from '../../service/demo/connectedAccount';
import type { InitialOrder } from '../../service/parsers/orders';
import type { TestAccount } from '../../service/testing/testAccount';
import { openTools } from './openTools';
import type { User } from './User';

/** Somebody of the staff who has ordered a parser too, so that both sides of the order are one account's. */
export const withOrder = (order: InitialOrder) => () => ({
  ...connectedAccount(),
  role: 'superadmin',
  customers: [],
  orders: [{ title: 'Рынок', source_url: 'https://rynok.ru', ...order }],
});

export async function openStore(user: User) {
  await user.press('Ещё');
  await user.press('Парсеры');
  await user.press('Магазин парсеров');
}

export async function openOrderAsStaff(user: User) {
  await openTools(user);
  await user.press('Заказы парсеров');
  await user.press('Рынок');
}

export const getOrders = ({ account }: { account: TestAccount }) =>
  account.request<ParserOrder[]>('GET', '/store/orders');

/** The texts of the only order's chat. */
export async function textsOfOrder(
  { account }: { account: TestAccount },
  channel: 'client' | 'control' = 'client',
) {
  const [order] = await getOrders({ account });
  const path = `/admin/parser-store/orders/${order?.id}/messages?channel=${channel}`;
  return (await account.request<OrderMessage[]>('GET', path)).map(({ text }) => text);
}
