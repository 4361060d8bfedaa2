import { useMyOrders } from '@/parsers/useMyOrders';
import { CountBadge } from './CountBadge';

/** Unread answers in the parser store. */
export function ParserStoreBadge() {
  const { data: orders = [] } = useMyOrders();
  return <CountBadge count={orders.reduce((sum, { unread = 0 }) => sum + unread, 0)} />;
}
